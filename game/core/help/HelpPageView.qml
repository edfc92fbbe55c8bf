import QtQuick
import style

View {
    Column {
        width: parent.width
        anchors.verticalCenter: parent.verticalCenter
        spacing: Theme.gap
        Picture {
            element: view.picture
            width: 120 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
        }
        Heading {
            element: view.header
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            element: view.text
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
