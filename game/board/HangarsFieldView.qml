// The green with its slots, and the runway above it.
import QtQuick
import style

View {
    id: field
    anchors.fill: parent

    // However wide the window is, the horizon stays in sight.
    Picture {
        id: place
        readonly property real size: Math.max(field.width / 400, field.height / 800)
        element: view.place
        width: 400 * size
        height: 800 * size
        x: (field.width - width) / 2
        y: Math.min(0, Math.max(field.height - height, field.height * 0.28 - height * 0.3))
    }

    property real wind: 0
    NumberAnimation on wind { from: 0; to: 1; duration: 120000; loops: Animation.Infinite; running: field.visible }
    Repeater {
        model: [0.17, 0.11, 0.14]
        Picture {
            required property real modelData
            required property int index
            name: "cloud"
            width: place.width * modelData
            height: width
            x: (field.wind + 0.37 * index) % 1 * (field.width + width) - width
            y: place.y + place.height * (0.02 + 0.03 * (index * 2 % 3))
        }
    }

    Rectangle { anchors.fill: parent; visible: Theme.dark; color: Theme.evening }

    // Units dropped up here are sent to fly.
    Piece {
        element: view.runway
        anchors { top: parent.top; topMargin: Theme.topBar; horizontalCenter: parent.horizontalCenter }
        width: Theme.column
        height: Theme.runway
        TouchArea { anchors.fill: parent; element: view.runway }
    }

    Item {
        id: green
        anchors {
            top: parent.top; topMargin: Theme.topBar + Theme.runway + Theme.journey
            bottom: parent.bottom; bottomMargin: Theme.tabs + Theme.buyRow
            horizontalCenter: parent.horizontalCenter
        }
        width: Theme.column - 2 * Theme.margin
        readonly property int count: Math.max(slots.count, 1)
        // As many in a row as makes them largest.
        readonly property int across: {
            let best = 3, size = 0
            for (let n = 3; n <= 6; ++n) {
                const now = Math.min(width / n, height / Math.ceil(count / n))
                if (now > size + 0.5) { size = now; best = n }
            }
            return best
        }
        readonly property real cell: Math.min(width / across, height / Math.ceil(count / across), 112 * Theme.u)

        Repeater {
            id: slots
            model: view.hangars ? view.hangars.children : null
            delegate: SubView {
                required property var model
                required property int index
                readonly property int row: Math.floor(index / green.across)
                readonly property int inRow: Math.min(green.across, green.count - row * green.across)
                element: model.element
                width: green.cell
                height: green.cell
                x: green.width / 2 + (index % green.across - inRow / 2) * green.cell
                y: green.height / 2 + (row - Math.ceil(green.count / green.across) / 2) * green.cell
                Behavior on x { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }
                Behavior on y { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }
            }
        }
    }
}
