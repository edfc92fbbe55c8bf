// The green with its slots, and the runway above it. In a fight, the platforms that units jump from: the stage behind them
// is the fight's own.
import QtQuick
import style

View {
    id: field
    anchors.fill: parent
    readonly property bool fight: view.bossBattle.active

    // However wide the window is, the horizon stays in sight.
    Picture {
        id: place
        readonly property real size: Math.max(field.width / 400, field.height / 800)
        element: view.place
        visible: !field.fight
        width: 400 * size
        height: 800 * size
        x: (field.width - width) / 2
        y: Math.min(0, Math.max(field.height - height, field.height * 0.28 - height * 0.3))
    }

    property real wind: 0
    NumberAnimation on wind { from: 0; to: 1; duration: 120000; loops: Animation.Infinite; running: field.visible && !field.fight }
    Repeater {
        model: [0.17, 0.11, 0.14]
        Picture {
            required property real modelData
            required property int index
            name: "cloud"
            visible: !field.fight
            width: place.width * modelData
            height: width
            x: (field.wind + 0.37 * index) % 1 * (field.width + width) - width
            y: place.y + place.height * (0.02 + 0.03 * (index * 2 % 3))
        }
    }

    Rectangle { anchors.fill: parent; visible: Theme.dark && !field.fight; color: Theme.evening }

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
        visible: !field.fight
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

    component Platforms: Repeater {
        id: platforms
        property int first: 0  // the row that they begin in
        delegate: Component {
            SubView {
                required property var model
                required property int index
                element: model.element
                width: ring.cell
                height: ring.cell
                x: ring.width / 2 + (index % 4 - 2) * ring.cell
                y: (platforms.first + Math.floor(index / 4)) * ring.cell
            }
        }
    }
    Item {
        id: ring
        readonly property real cell: Math.min(width / 4, height / 3, 112 * Theme.u)
        readonly property real away: view.away.value
        visible: field.fight
        opacity: 1 - away
        width: Theme.column - 2 * Theme.margin
        height: field.height - Theme.stage - Theme.margin
        anchors.horizontalCenter: parent.horizontalCenter
        y: Theme.stage + away * 0.3 * height + (height - 3 * cell) / 2
        Platforms { model: field.fight ? view.bossBattle.children : null }
        Platforms { first: 1; model: field.fight ? view.bossCommon.children : null }
    }
}
