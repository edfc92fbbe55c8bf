import QtQuick
import style

PopUp {
    title: Front.text("Ui.ErrorMessage.Title")
    picture: "cloud_boot"
    Label {
        element: view.message
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        element: view.urlSignature
        soft: true
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    PushButton {
        element: view.urlButton
        look: "plain"
        width: parent.width
    }
    PushButton {
        element: view.ok
        text: Front.text("Ui.Button.Ok")
        width: parent.width
    }
}
