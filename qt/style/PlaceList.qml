// A list of places that scrolls, and the player's own row once more below it.
import QtQuick

Item {
    id: list
    property QtObject places: null
    property QtObject mine: null
    visible: places.active
    RowList {
        element: list.places
        scrolls: true
        implicitHeight: 0  // or all rows are made before the anchors hold
        rowHeight: 44 * Theme.u
        spacing: 4 * Theme.u
        anchors { top: parent.top; left: parent.left; right: parent.right; bottom: own.top; bottomMargin: own.height ? Theme.gap : 0 }
    }
    SubView {
        id: own
        element: list.mine
        height: inSight ? 44 * Theme.u : 0
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    }
}
