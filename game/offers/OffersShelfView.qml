import QtQuick
import style

View {
    id: shelf
    implicitHeight: column.height
    Column {
        id: column
        width: parent.width
        spacing: Theme.gap * 1.25
        Heading { text: front.text("Ui.Offer.Shelf") }
        Repeater {
            model: shelf.view.offers.children
            SubView {
                required property var model
                element: model.element
                width: column.width
                height: item ? item.implicitHeight : 0
            }
        }
    }
}
