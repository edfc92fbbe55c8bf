import QtQuick
import style

View {
    CareerTile {
        anchors.fill: parent
        picture: view.icon.picture
        text: view.name.text
        bright: view.on.on
        touch: view.on
        Switch {
            element: view.on
            anchors.horizontalCenter: parent.horizontalCenter
        }
    }
}
