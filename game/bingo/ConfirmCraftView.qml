import QtQuick
import style

PopUp {
    title: Front.text("Ui.Bingo.SendOff")
    close: view.close
    Row {
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Picture {
            name: "zirn"
            width: 64 * Theme.u
        }
        Heading {
            element: view.reward
            font.pixelSize: Theme.huge
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    Label {
        element: view.description
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
    PushButton {
        element: view.ok
        text: Front.text("Ui.Bingo.SendOff")
        width: parent.width
    }
}
