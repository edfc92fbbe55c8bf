import QtQuick
import style

View {
    width: parent ? parent.width : 0
    implicitHeight: 40 * Theme.u
    Rectangle {
        id: number
        width: 32 * Theme.u; height: width; radius: width / 2
        anchors.verticalCenter: parent.verticalCenter
        color: view.complete.on ? Theme.butter : Theme.inset
        Heading { element: view.level; font.pixelSize: 19 * Theme.u; color: view.complete.on ? Theme.ink : Theme.soft; anchors.centerIn: parent }
    }
    Bar {
        element: view.bar
        text: view.progress.text
        fill: view.complete.on ? Theme.butter : Theme.glass
        anchors { left: number.right; right: gain.left; margins: Theme.gap; verticalCenter: parent.verticalCenter }
    }
    Heading { id: gain; element: view.percent; width: 46 * Theme.u; horizontalAlignment: Text.AlignRight; font.pixelSize: 19 * Theme.u; color: view.complete.on ? Theme.text : Theme.soft; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
}
