// The parcels in the shop, in two columns.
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
        Panel {  // shown while parcels are locked
            visible: view.lock.active
            width: parent.width
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap
                Repeater { model: 3; Parcel { required property int index; kind: index + 1; width: Math.min(84 * Theme.u, column.width * 0.27); height: width } }
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap
                Picture { name: "lock"; width: 24 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                Label { text: view.lock.text; width: Math.min(implicitWidth, column.width - 70 * Theme.u); anchors.verticalCenter: parent.verticalCenter }
            }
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
