// One side of the barrel: who is staked, and what was thrown. The other player's tobb looks back at ours.
import QtQuick
import style

View {
    id: side
    property bool across: false
    readonly property real dieSize: 50 * Theme.u

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: view.glow.color ?? "transparent"
        opacity: view.glow.opacity
        visible: opacity > 0
    }
    Picture {
        id: tobb
        element: view.unit
        width: 100 * Theme.u; height: width
        x: side.across ? parent.width - width - 6 * Theme.u : 6 * Theme.u
        anchors.verticalCenter: parent.verticalCenter
        transform: Scale { origin.x: tobb.width / 2; xScale: side.across ? -1 : 1 }
    }
    SubView { element: view.level; height: 24 * Theme.u; x: side.across ? parent.width - width - 4 * Theme.u : 4 * Theme.u; y: 6 * Theme.u }
    Item {
        width: parent.width - tobb.width - 24 * Theme.u
        height: parent.height
        x: side.across ? 12 * Theme.u : tobb.width + 12 * Theme.u
        Heading {
            id: name
            text: view.name.text
            color: Theme.paper
            width: Math.min(implicitWidth, parent.width - level.implicitWidth - Theme.gap)
            y: 8 * Theme.u
        }
        Label { id: level; text: view.playerLevel.text; color: "#d8c9a8"; font.pixelSize: Theme.small; anchors { left: name.right; leftMargin: Theme.gap; baseline: name.baseline } }
        Row {
            spacing: 10 * Theme.u
            y: 50 * Theme.u
            SubView { element: view.first; width: side.dieSize; height: width }
            SubView { element: view.second; width: side.dieSize; height: width }
            SubView { element: view.third; width: side.dieSize * 0.8; height: width; y: side.dieSize * 0.2 }
        }
        Heading {
            text: view.result.text
            scale: view.result.scale
            color: Theme.butter
            font.pixelSize: Theme.huge
            anchors { right: parent.right; rightMargin: 4 * Theme.u }
            y: 50 * Theme.u + (side.dieSize - height) / 2
        }
    }
}
