// Parcels as the tide has left them, in two columns.
import QtQuick
import style

View {
    id: shelf
    implicitHeight: column.height
    Column {
        id: column
        width: parent.width
        spacing: Theme.gap
        Heading { text: front.text("Ui.Lootbox.Shelf"); visible: view.boxes.active }
        Item {
            visible: view.lock.active
            width: parent.width
            height: 190 * Theme.u
            Row {
                anchors.centerIn: parent
                spacing: Theme.gap
                opacity: 0.5
                Repeater { model: 3; Parcel { required property int index; kind: index + 1; width: 84 * Theme.u; height: width } }
            }
            Locked { text: view.lock.text }
        }
        Grid {
            visible: view.boxes.active
            columns: 2
            spacing: Theme.margin * 0.75
            Repeater {
                model: shelf.view.boxes.children
                SubView {
                    required property var model
                    element: model.element
                    width: (column.width - Theme.margin * 0.75) / 2
                    height: item ? item.implicitHeight : 0
                }
            }
        }
    }
}
