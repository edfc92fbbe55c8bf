import QtQuick
import style

PopUp {
    picture: view.icon.picture
    close: view.close
    Heading { element: view.name; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    Heading { element: view.timeLeft; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.huge * 0.8 }
    PushButton { element: view.shop; text: front.text("Ui.Membership.ToShop"); width: parent.width }
}
