// The lap that tobbs fly, above the green: to the right in front, and back behind the washing.
import QtQuick
import style

View {
    id: track
    anchors.fill: parent
    animations: ({ Firework: firework })

    Item {
        id: air
        y: Theme.topBar
        width: Theme.column - 2 * Theme.sides
        height: Theme.runway
        anchors.horizontalCenter: parent.horizontalCenter

        readonly property real size: Math.min(height * 0.36, 78 * Theme.u)  // of a tobb in front
        readonly property real rx: width / 2 - size * 0.4
        readonly property real ry: height * 0.27
        readonly property real cx: width / 2
        readonly property real cy: height * 0.55
        function at(lap) {
            const turn = 2 * Math.PI * lap, near = Math.cos(turn)
            return { x: cx + rx * Math.sin(turn), y: cy + ry * near, near: near }
        }

        Repeater {  // the painted line, as far as the wind has left it
            model: 44
            Rectangle {
                required property int index
                readonly property var spot: air.at(index / 44)
                width: (5 + 2 * spot.near) * Theme.u
                height: width * 0.55
                radius: height / 2
                color: Theme.paper
                opacity: 0.5 + 0.2 * spot.near
                x: spot.x - width / 2
                y: spot.y - height / 2 + air.size * 0.38
            }
        }
        Picture {
            element: view.finish
            name: "finish"
            width: air.size * 0.8
            height: width
            x: air.cx - width / 2
            y: air.cy + air.ry - height * 0.36
        }

        Column {  // who still has room
            anchors.horizontalCenter: parent.horizontalCenter
            y: air.cy - height * 0.35
            spacing: 3 * Theme.u
            Heading {
                element: view.countPlaces
                color: Theme.paper
                style: Text.Outline
                styleColor: "#8022304a"
                font.pixelSize: 24 * Theme.u
                anchors.horizontalCenter: parent.horizontalCenter
            }
            Row {
                spacing: 4 * Theme.u
                anchors.horizontalCenter: parent.horizontalCenter
                Repeater {
                    model: view.trackPlaceCollection.children
                    delegate: Rectangle {
                        required property var model
                        readonly property var busy: model.element.of.busy
                        width: 9 * Theme.u
                        height: width
                        radius: width / 2
                        color: busy.active ? busy.color ?? Theme.paper : "#5522304a"
                        border { color: Theme.paper; width: 1.5 * Theme.u }
                    }
                }
            }
        }

        Repeater {
            model: view.runners.children
            delegate: Item {
                id: runner
                required property var model
                readonly property var of: model.element ? model.element.of : null
                readonly property real lap: of ? of.progress.value : 0
                readonly property var spot: air.at(lap)
                z: 2 + spot.near
                Repeater {
                    model: of && of.trail.active ? 4 : 0
                    Rectangle {
                        required property int index
                        readonly property var behind: air.at(runner.lap - 0.018 * (index + 2))
                        width: air.size * (0.2 - 0.035 * index)
                        height: width
                        radius: width / 2
                        color: runner.of.trail.color ?? Theme.paper
                        opacity: 0.6 - 0.13 * index
                        x: behind.x - width / 2
                        y: behind.y
                    }
                }
                Picture {
                    element: runner.of ? runner.of.image : null
                    width: air.size * (0.8 + 0.2 * runner.spot.near)
                    height: width
                    x: runner.spot.x - width / 2
                    y: runner.spot.y - height * 0.62 + Math.sin(runner.lap * 25) * 2 * Theme.u
                    rotation: -6 * runner.spot.near
                    // It turns round at the ends, as paper does.
                    transform: Scale {
                        origin.x: air.size / 2
                        xScale: { const t = Math.max(-1, Math.min(runner.spot.near * 5, 1)); return Math.abs(t) < 0.08 ? 0.08 : t }
                    }
                }
            }
        }

        Repeater {
            model: view.gains.children
            delegate: Part { required property var model; element: model.element; z: 5; x: air.cx - width / 2; y: air.cy + air.ry - air.size * 0.5 }
        }

        Repeater {  // hello!
            model: 10
            Rectangle {
                required property int index
                visible: track.sparks > 0 && track.sparks < 1
                width: 9 * Theme.u * (1 - track.sparks)
                height: width
                radius: width / 2
                z: 6
                color: [Theme.butter, Theme.paper, Theme.wool][index % 3]
                x: air.cx + Math.cos(index * Math.PI / 5) * track.sparks * air.size
                y: air.cy + air.ry + Math.sin(index * Math.PI / 5) * track.sparks * air.size
            }
        }
    }
    property real sparks: 0
    NumberAnimation { id: firework; target: track; property: "sparks"; from: 0.01; to: 1; duration: 520; easing.type: Easing.OutQuad }
}
