import QtQuick
import style

Page {
    id: shop
    title: front.text("Content.Shop")
    above: Theme.balances
    below: Theme.tabs
    property int made: 2  // what is in sight first; the other shelves come one by one
    Timer { interval: 1; repeat: true; running: shop.visible && shop.made < shelves.count; onTriggered: ++shop.made }
    Repeater {
        id: shelves
        model: shop.view.shelves.children
        SubView {
            required property var model
            required property int index
            element: index < shop.made ? model.element : null
            width: parent.width
            height: item ? item.implicitHeight : 0
        }
    }
    PushButton { element: shop.view.convert; look: "plain"; picture: "purse"; text: front.text("Ui.Shop.Convert"); width: parent.width }
    PushButton { element: shop.view.exchange; look: "plain"; picture: "zirn"; text: front.text("Ui.Shop.Exchange"); width: parent.width }
    PushButton { element: shop.view.guide; look: "plain"; picture: "logbook"; text: front.text("Ui.Shop.Guide"); width: parent.width }
    Connections {  // somebody was sent to this shelf
        target: front
        function onPlayed(shelf, name, seconds) { if (name === "Come") shop.show(shelf, seconds) }
    }
}
