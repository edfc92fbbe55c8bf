import QtQuick
import style

PopUp {
    title: view.name.text
    close: view.close
    Postcard {
        picture: view.card.picture
        rarity: view.rarity.value
        width: Math.min(parent.width, 280 * Theme.u); height: width
        rotation: -2
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Label { element: view.quote; width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap }
    Label { element: view.season; soft: true; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
}
