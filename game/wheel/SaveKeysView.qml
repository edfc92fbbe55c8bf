import QtQuick
import style

PopUp {
    title: Front.text("Ui.SaveKeys.Title")
    Picture {
        element: view.rewardImage
        width: 110 * Theme.u
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Heading {
        element: view.rewardText
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Front.text("Ui.SaveKeys.Text")
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    PushButton {
        element: view.accept
        look: "free"
        text: Front.text("Ui.SaveKeys.Accept")
        width: parent.width
    }
    PushButton {
        element: view.cancel
        look: "plain"
        text: Front.text("Ui.SaveKeys.Cancel")
        width: parent.width
    }
}
