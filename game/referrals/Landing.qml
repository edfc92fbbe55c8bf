// The ferry comes in, and somebody has come to meet it.
import QtQuick
import style

Item {
    id: bay
    readonly property real s: height / 150
    width: parent.width
    height: Math.max(126 * Theme.u, width * 150 / 620)
    clip: true
    Picture { name: "landing"; width: 620 * bay.s; height: parent.height; anchors.centerIn: parent }
    Picture { name: "people"; width: 74 * bay.s; x: bay.width / 2 - 158 * bay.s; y: 50 * bay.s }
    Picture {
        name: "unit28"
        width: 108 * bay.s
        y: 34 * bay.s
        NumberAnimation on x { running: bay.visible; from: bay.width; to: bay.width / 2 + 2 * bay.s; duration: 1600; easing.type: Easing.OutCubic }
        SequentialAnimation on rotation {
            running: bay.visible
            NumberAnimation { from: -4; to: 3; duration: 900; easing.type: Easing.InOutSine }
            NumberAnimation { to: 0; duration: 1100; easing.type: Easing.InOutSine }
        }
    }
    Rectangle { anchors.fill: parent; visible: Theme.dark; color: Theme.evening }
}
