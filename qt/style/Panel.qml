// A sheet of paper on the background. What is put into it stands in a column.
import QtQuick
import style

Piece {
    id: panel
    default property alias content: column.data
    property color color: Theme.panel
    property alias spacing: column.spacing
    property real padding: Theme.margin
    implicitWidth: Theme.column - 2 * Theme.margin
    implicitHeight: column.implicitHeight + 2 * padding

    Rectangle {  // its shadow: cut paper, lit from the upper left
        x: 3 * Theme.u; y: 4 * Theme.u
        width: parent.width; height: parent.height
        radius: Theme.radius
        color: Theme.shade
    }
    Rectangle { anchors.fill: parent; radius: Theme.radius; color: panel.color }
    Column {
        id: column
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: panel.padding }
        spacing: Theme.gap
    }
}
