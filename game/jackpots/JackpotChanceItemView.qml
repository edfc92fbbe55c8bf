import QtQuick
import style

View {
    width: parent ? parent.width : implicitWidth
    implicitHeight: Theme.touch + 2 * Theme.gap
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: Theme.inset }
    Parcel { id: parcel; kind: view.kind.value; width: 52 * Theme.u; height: width; anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
    Heading { element: view.name; font.pixelSize: 19 * Theme.u; anchors { left: parcel.right; right: chance.left; margins: Theme.gap; verticalCenter: parent.verticalCenter } }
    Heading { id: chance; element: view.chance; anchors { right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter } }
}
