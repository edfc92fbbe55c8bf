// A list of places that scrolls, and the player's own row once more over its end while that is out of sight.
import QtQuick

Item {
    id: list
    property QtObject places: null
    property QtObject mine: null
    property int above: 0  // how many of the first are shown elsewhere already
    readonly property int row: Number(mine.of.placeText.text.replace(/\D/g, "")) - 1
    visible: places.active
    RowList {
        id: rows
        element: list.places
        scrolls: true
        implicitHeight: 0  // or all rows are made before the anchors hold
        rowHeight: 44 * Theme.u
        spacing: 4 * Theme.u
        topMargin: -list.above * (rowHeight + spacing)
        bottomMargin: own.inSight ? own.height + Theme.gap : 0
        anchors.fill: parent
    }
    Rectangle { anchors { fill: own; topMargin: -Theme.gap } color: Theme.background; visible: own.visible }
    SubView {
        id: own
        element: list.mine
        visible: inSight && !rows.shows(list.row)
        height: 44 * Theme.u
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    }
}
