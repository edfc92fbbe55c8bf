// The green with its slots, and the runway above it.
import QtQuick
import style

View {
    id: field
    anchors.fill: parent

    Picture { element: view.place; cover: true; anchors.fill: parent }

    // Units dropped up here are sent to fly.
    TouchArea {
        element: view.runway
        anchors { top: parent.top; topMargin: Theme.topBar; horizontalCenter: parent.horizontalCenter }
        width: Theme.column
        height: Theme.runway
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
            delegate: Part {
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
