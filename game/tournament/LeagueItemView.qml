import QtQuick
import style

View {
    Picture {
        element: view.infoButton
        width: (view.mine.on ? 58 : 44) * Theme.u
        anchors {
            horizontalCenter: parent.horizontalCenter
            bottom: plate.top
            bottomMargin: -6 * Theme.u
        }
    }
    Rectangle {
        id: plate
        width: parent.width - 4 * Theme.u
        height: 22 * Theme.u
        radius: 4 * Theme.u
        anchors {
            horizontalCenter: parent.horizontalCenter
            bottom: parent.bottom
            bottomMargin: 3 * Theme.u
        }
        color: view.mine.on ? Theme.butter : "transparent"
        Heading {
            text: view.infoButton.text
            color: view.mine.on ? Theme.ink : Theme.paper
            width: parent.width - 4 * Theme.u
            horizontalAlignment: Text.AlignHCenter
            font.pixelSize: 17 * Theme.u
            anchors.centerIn: parent
        }
    }
    TouchArea {
        anchors.fill: parent
        element: view.infoButton
    }
}
