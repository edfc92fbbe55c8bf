// A pack stands on the board, and its price hangs from the edge.
import QtQuick
import style

View {
    implicitHeight: 186 * Theme.u

    Rectangle {
        visible: view.discount.active
        width: Math.min(parent.width - 4 * Theme.u, more.implicitWidth + 12 * Theme.u); height: 18 * Theme.u; radius: height / 2
        anchors.horizontalCenter: parent.horizontalCenter
        color: Theme.glass
        Heading { id: more; text: view.discount.text; color: Theme.on(parent.color); font.pixelSize: 14 * Theme.u; anchors.centerIn: parent }
    }
    Heading {
        element: view.amount
        y: 19 * Theme.u
        width: parent.width - Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: 22 * Theme.u
    }
    Picture {
        element: view.icon
        width: Math.min(80 * Theme.u, parent.width * 0.94); height: width
        anchors { horizontalCenter: parent.horizontalCenter; bottom: board.top; bottomMargin: -height * 0.09 }
    }
    Rectangle {
        id: board
        y: 122 * Theme.u
        width: parent.width; height: 16 * Theme.u
        color: Theme.bark
        Rectangle { anchors.bottom: parent.bottom; width: parent.width; height: 4 * Theme.u; color: Theme.side(Theme.bark) }
        Row {
            visible: view.points.active
            anchors.centerIn: parent
            spacing: 2 * Theme.u
            Picture { name: "star"; width: 11 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { text: view.points.text; color: Theme.paper; font.pixelSize: 13 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    PushButton {
        element: view.buy
        anchors { top: board.bottom; topMargin: 4 * Theme.u; horizontalCenter: parent.horizontalCenter }
        width: parent.width - 8 * Theme.u
        height: 42 * Theme.u
    }
}
