// Lies over a screen that comes up by itself, perhaps under a busy finger. That one neither buys nor closes anything before
// it has paused, or has gone on for so long that it must mean this screen.
import QtQuick

TouchArea {
    id: pause
    required property Piece over
    element: over.element
    anchors.fill: parent
    visible: seen.running && fresh.running
    onPressedChanged: seen.restart()
    Timer { id: seen; interval: 400; running: pause.over.visible }
    Timer { id: fresh; interval: 1000; running: pause.over.visible }
}
