import QtQuick
import style

View {
    implicitWidth: 104 * Theme.u
    implicitHeight: what.implicitHeight
    Column {
        id: what
        width: parent.width
        Picture {
            element: view.sprite
            width: 78 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Heading {
            text: view.count.text
            color: Theme.glass
            font.pixelSize: 28 * Theme.u
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            text: view.name.text
            soft: true
            font.pixelSize: Theme.small
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            maximumLineCount: 2
        }
    }
}
