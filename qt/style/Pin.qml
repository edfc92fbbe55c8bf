// Holds a note on a board. Never red: a dot of that colour calls for a tap.
import QtQuick
import style

Rectangle {
    width: 11 * Theme.u
    height: width
    radius: width / 2
    color: Theme.sea
    anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: -3 * Theme.u }
    Rectangle { x: parent.width * 0.22; y: x; width: parent.width * 0.3; height: width; radius: width / 2; color: "#88ffffff" }
}
