import QtQuick
import style

PopUp {
    id: shop
    title: front.text("Ui.Shop.Title")
    close: view.close
    Item {
        width: parent.width
        height: 38 * Theme.u
        Balance { element: view.softCurrency; picture: "coin"; anchors.verticalCenter: parent.verticalCenter }
        Row {
            spacing: Theme.gap
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            Label { text: front.text("Ui.Shop.ShowLowLevel"); soft: true; font.pixelSize: Theme.small; anchors.verticalCenter: parent.verticalCenter }
            Switch { element: view.showLowLevel; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    RowList {
        element: view.items
        scrolls: true
        rowHeight: 76 * Theme.u
        height: Math.min(view.items.children.rowCount() * (rowHeight + spacing) - spacing, shop.height - 260 * Theme.u)
    }
}
