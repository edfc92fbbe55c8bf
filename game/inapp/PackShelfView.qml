// A shelf of the shop, with its packs.
import QtQuick
import style

View {
    id: shelf
    implicitHeight: column.height
    property int made: 0  // how many packs are created: three at a time, so that the shop opens at once
    Timer { interval: 1; repeat: true; running: shelf.visible && shelf.made < packs.count; onTriggered: shelf.made += 3 }
    Column {
        id: column
        width: parent.width
        spacing: Theme.gap
        Heading { element: view.title }
        Panel {  // shown while the shelf is locked
            visible: view.lock.active
            width: parent.width
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap
                Picture { name: "lock"; width: 24 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                Label { text: view.lock.text; width: Math.min(implicitWidth, column.width - 70 * Theme.u); anchors.verticalCenter: parent.verticalCenter }
            }
        }
        Grid {
            id: board
            readonly property int count: packs.count
            visible: view.packs.active
            columns: width > 480 * Theme.u || count === 4 ? count : 3
            width: parent.width
            rowSpacing: Theme.gap
            Repeater {
                id: packs
                model: shelf.view.packs.children
                SubView {
                    required property var model
                    required property int index
                    element: index < shelf.made && model.element || null
                    width: board.width / board.columns
                    height: 186 * Theme.u
                }
            }
        }
    }
}
