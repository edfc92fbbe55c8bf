import QtQuick
import style

// The picture of an answer, in a frame.
View {
    id: page
    Rectangle {
        anchors {
            fill: parent
            margins: 6 * Theme.u
        }
        radius: 4 * Theme.u
        color: Theme.bark
        Rectangle {
            anchors {
                fill: parent
                margins: 9 * Theme.u
            }
            color: Theme.inset
            Picture {
                element: page.view.picture
                anchors {
                    fill: parent
                    margins: 12 * Theme.u
                }
            }
        }
    }
}
