import QtQuick
import style

Page {
    id: shop
    title: front.text("Content.Shop")
    above: Theme.balances
    below: Theme.tabs
    Repeater {
        model: shop.view.shelves.children
        SubView {
            required property var model
            element: model.element
            width: parent.width
            height: item ? item.implicitHeight : 0
        }
    }
    Connections {  // somebody was sent to this shelf
        target: front
        function onPlayed(shelf, name, seconds) { if (name === "Come") shop.show(shelf, seconds) }
    }
}
