import QtQuick
import style

PopUp {
    title: Front.text("Ui.Confirmation.Title")
    picture: "calm"
    Label {
        element: view.description
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    PushButton {
        element: view.accept
        text: Front.text("Ui.Button.Yes")
        width: parent.width
    }
    PushButton {
        element: view.cancel
        look: "plain"
        text: Front.text("Ui.Button.Cancel")
        width: parent.width
    }
}
