// The tiles of a list, three in a row. Children of this item follow them.
import QtQuick
import style

Flow {
    id: page
    property ElementItem list: null
    readonly property real cell: Math.floor((width - 2 * spacing) / 3)
    readonly property real rest: (rows.itemAt(rows.count - 1) as SubView)?.inSight ? cell : Math.floor((width - spacing) / 2)
    width: parent.width
    spacing: Theme.gap
    Repeater {
        id: rows
        model: page.list ? page.list.children : null
        SubView {
            required property var model
            element: model.element
            width: page.cell
            height: Theme.third
        }
    }
}
