import QtQuick
import style

PopUp {
    title: view.Title.text
    picture: "cloud_boot"
    Label {
        element: view.Message
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    PushButton {
        element: view.Ok
        width: parent.width
    }
}
