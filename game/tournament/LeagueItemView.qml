import QtQuick
import style

View {
    implicitHeight: 62 * Theme.u
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: view.mine.on ? Theme.butter : Theme.inset }
    Picture {
        element: view.infoButton
        width: (view.mine.on ? 40 : 32) * Theme.u; height: width
        y: (view.mine.on ? 3 : 7) * Theme.u
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Heading {
        text: view.infoButton.text
        color: view.mine.on ? Theme.ink : Theme.soft
        width: parent.width - 4 * Theme.u
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: 15 * Theme.u
        anchors { bottom: parent.bottom; bottomMargin: 2 * Theme.u; horizontalCenter: parent.horizontalCenter }
    }
    TouchArea { anchors.fill: parent; element: view.infoButton }
}
