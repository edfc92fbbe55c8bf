// A unit with its level, or a box.
import QtQuick
import style

View {
    id: item
    Picture {
        id: body
        element: view.sprite
        width: item.width * 0.78
        height: width
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: item.height * (0.06 - 0.4 * view.jump.value) }
    }
    SubView {
        element: view.level
        height: item.height * 0.25
        anchors { left: parent.left; bottom: parent.bottom; margins: item.width * 0.05 }
    }
    Rectangle {
        visible: view.returnMark.active
        width: item.width * 0.34
        height: width
        radius: width / 2
        color: Theme.paper
        anchors { horizontalCenter: body.horizontalCenter; verticalCenter: body.verticalCenter }
        Heading { anchors.centerIn: parent; text: "↩"; color: Theme.ink; font.pixelSize: parent.height * 0.7 }
    }
    TouchArea { anchors.fill: parent; element: item.element }
}
