// The beach of the shop, with the parcels that the sea has brought.
import QtQuick
import style

View {
    id: shelf
    implicitHeight: beach.height
    Beach {
        id: beach
        width: parent.width
        height: (view.lock.active ? 150 : 246) * Theme.u
        horizon: 74 * Theme.u
        Heading { text: front.text("Ui.Lootbox.Shelf"); x: Theme.gap * 1.5; y: Theme.gap * 0.5; height: 32 * Theme.u }
        Row {
            x: Theme.gap * 0.5; y: 34 * Theme.u
            Repeater {
                id: parcels
                model: view.boxes.active ? shelf.view.boxes.children : null
                SubView {
                    required property var model
                    element: model.element
                    width: (beach.width - Theme.gap) / parcels.count
                    height: 204 * Theme.u
                }
            }
        }
        Row {  // shown while parcels are locked
            visible: view.lock.active
            y: 34 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Repeater { model: 3; Parcel { required property int index; kind: index + 1; width: 76 * Theme.u; height: width } }
        }
        Row {
            visible: view.lock.active
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: Theme.gap }
            spacing: Theme.gap
            Picture { name: "lock"; width: 24 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Label { text: view.lock.text; width: Math.min(implicitWidth, beach.width - 70 * Theme.u); anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
