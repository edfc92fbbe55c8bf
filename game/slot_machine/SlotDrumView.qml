// A reel behind the window: a band of paper with a symbol in each field.
import QtQuick
import style

View {
    id: drum
    clip: true
    readonly property int count: symbols.count
    readonly property real at: view.turn ? view.turn.value * count : 0
    readonly property real field: height * 0.56
    readonly property real stop: view.stop ? view.stop.value : 1
    readonly property real jolt: stop > 0 && stop < 1 ? Math.sin(stop * 3 * Math.PI) * (1 - stop) * (1 - stop) * 0.16 : 0

    Rectangle { anchors.fill: parent; color: Theme.paper }
    Repeater {
        id: symbols
        model: drum.view.symbols ? drum.view.symbols.children : null
        delegate: Item {
            id: symbol
            required property var model
            required property int index
            // Fields from the middle, around the reel.
            readonly property real off: (index + drum.at + drum.count * 1.5) % drum.count - drum.count / 2
            visible: off > -1.5 && off < 1.5
            width: drum.width; height: drum.field
            y: (drum.height - drum.field) / 2 + (off + drum.jolt) * drum.field
            Picture {
                element: symbol.model.element ? symbol.model.element.of.icon : null
                width: Math.min(parent.width, parent.height) * 0.84; height: width
                anchors.centerIn: parent
            }
        }
    }
    Rectangle { anchors.fill: parent; visible: opacity > 0; color: Theme.butter; opacity: drum.stop > 0 ? 0.5 * (1 - drum.stop) : 0 }
    Rectangle { width: parent.width; height: parent.height * 0.16; color: "#3322304a" }  // shades the edge, as the drum is round
    Rectangle { width: parent.width; height: parent.height * 0.07; color: "#3322304a" }
    Rectangle { width: parent.width; height: parent.height * 0.16; y: parent.height - height; color: "#4422304a" }
    Rectangle { width: parent.width; height: parent.height * 0.07; y: parent.height - height; color: "#4422304a" }
}
