import QtQuick
import style

View {
    CareerTile {
        anchors.fill: parent
        picture: view.icon.picture
        text: view.title.text
        Heading {
            element: view.value
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            font.pixelSize: 30 * Theme.u
            height: 30 * Theme.u
        }
    }
}
