import QtQuick
import style

View {
    id: pocket
    implicitHeight: 62 * Theme.u
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: Theme.inset }
    Column {
        anchors { verticalCenter: parent.verticalCenter; left: parent.left; right: parent.right; margins: Theme.gap }
        Heading { element: pocket.view.amountText; width: parent.width; horizontalAlignment: Text.AlignHCenter }
        Label { element: pocket.view.balanceNameText; soft: true; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    }
}
