import QtQuick
import style

View {
    PushButton {
        anchors.fill: parent
        element: view.buy
        text: view.price.text
        Badge { text: view.level.text; count: 1; anchors { left: parent.left; top: parent.top; margins: -6 * Theme.u } }
    }
}
