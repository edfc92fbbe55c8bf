import QtQuick
import style

View {
    implicitHeight: 160 * Theme.u
    Picture { element: view.picture; width: 112 * Theme.u; height: width; anchors.horizontalCenter: parent.horizontalCenter }
    Heading { element: view.amount; anchors { bottom: parent.bottom; horizontalCenter: parent.horizontalCenter } }
}
