// Lies for a moment over a screen that comes up, perhaps under a busy finger: that one meant something else. Where a tap costs
// something, it lies there until the finger has paused. Who hammers on a price buys nothing twice.
import QtQuick

TouchArea {
    id: pause
    required property Piece over
    property bool paid: false
    property real rest: 0  // seconds in which one sees it: a window that takes long to open doesn't count
    readonly property bool shown: over.visible
    element: over.element
    anchors.fill: parent
    visible: rest > 0
    onShownChanged: rest = shown ? 0.4 : 0
    onPressedChanged: if (paid && shown) rest = 0.4
    FrameAnimation { running: pause.rest > 0; onTriggered: pause.rest -= Math.min(frameTime, 0.05) }
}
