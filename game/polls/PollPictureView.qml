import QtQuick
import style

// Framed, on the office's wall.
View {
    id: page
    Rectangle {
        anchors { fill: parent; margins: 6 * Theme.u }
        radius: 4 * Theme.u
        color: Theme.bark
        Rectangle {
            anchors { fill: parent; margins: 9 * Theme.u }
            color: Theme.inset
            Picture { element: page.view.picture; anchors { fill: parent; margins: 12 * Theme.u } }
        }
    }
}
