import QtQuick
import style

// A jar on the shelf, and before it what it stands for.
View {
    id: answer
    implicitHeight: 94 * Theme.u
    readonly property real size: Math.min(76 * Theme.u, width * 0.66)
    PebbleJar {
        share: answer.view.percent.active ? answer.view.share.value : -1
        chosen: answer.view.own.active
        width: answer.size
        anchors { bottom: parent.bottom; bottomMargin: 20 * Theme.u - width * 0.09; horizontalCenter: parent.horizontalCenter; horizontalCenterOffset: answer.size * 0.26 }
    }
    Picture { element: answer.view.picture; width: answer.size * 0.76; x: (parent.width - answer.size * 1.3) / 2; anchors { bottom: parent.bottom; bottomMargin: 17 * Theme.u } }
    Heading { element: answer.view.percent; font.pixelSize: 17 * Theme.u; height: 17 * Theme.u; color: Theme.paper; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom } }
}
