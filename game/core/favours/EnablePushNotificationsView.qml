import QtQuick
import style

PopUp {
    title: Front.text("Ui.EnablePushNotifications.Title")
    close: view.close
    Showpiece {
        picture: "bell"
        height: 130 * Theme.u
    }
    Label {
        text: Front.text("Ui.EnablePushNotifications.Text")
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Row {
        visible: view.showAgainToggle.active
        spacing: Theme.gap
        Switch {
            element: view.showAgainToggle
        }
        Label {
            text: Front.text("Ui.Common.DontAskAgain")
            anchors.verticalCenter: parent.verticalCenter
        }
    }
    PushButton {
        element: view.agreeButton
        text: Front.text("Ui.EnablePushNotifications.Agree")
        width: parent.width
    }
    PushButton {
        element: view.cancelButton
        look: "plain"
        text: Front.text("Ui.Button.Cancel")
        width: parent.width
    }
}
