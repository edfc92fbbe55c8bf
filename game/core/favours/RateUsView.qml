import QtQuick
import style

PopUp {
    title: Front.text("Ui.RateUs.Title")
    close: view.Cancel
    Showpiece {
        picture: "postcard"
        height: 130 * Theme.u
    }
    Label {
        text: Front.text("Ui.RateUs.Text")
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        spacing: Theme.gap
        Switch {
            element: view.ShowAgainToggle
        }
        Label {
            text: Front.text("Ui.RateUs.Later")
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    PushButton {
        element: view.Accept
        text: Front.text("Ui.RateUs.Accept")
        width: parent.width
    }
    PushButton {
        element: view.Cancel
        look: "plain"
        text: Front.text("Ui.Button.Cancel")
        width: parent.width
    }
}
