import QtQuick
import style

View {
    id: tab
    property bool words: true
    implicitHeight: sign.implicitHeight
    Tab {
        id: sign
        element: view.open
        text: tab.words ? Front.text(view.name.text) : ""
        picture: tab.words ? "" : view.picture.picture
        width: parent.width
    }
    Badge {
        element: view.waiting
        anchors {
            right: parent.right
            top: parent.top
            topMargin: -8 * Theme.u  // above the name
        }
    }
}
