import QtQuick
import style

PopUp {
    title: front.text("Ui.Referral.Title")
    close: view.close
    Landing { height: 190 * Theme.u }
    Heading { element: view.gift; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.head * 1.3 }
    Label { text: front.text("Ui.Referral.Text"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
    PushButton { element: view.InvateFriend; text: front.text("Ui.Referral.Invite"); width: parent.width }
    PushButton { element: view.Later; text: front.text("Ui.Referral.Later"); look: "plain"; width: parent.width }
}
