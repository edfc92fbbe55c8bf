import QtQuick
import style

View {
    readonly property int abreast: 3
    implicitHeight: Theme.third
    CareerTile {
        anchors.fill: parent
        leads: true
        picture: view.open.picture
        text: Front.text(view.name.text)
        touch: view.open
    }
    Badge {
        element: view.waiting
        anchors {
            right: parent.right
            top: parent.top
            margins: 4 * Theme.u
        }
    }
}
