// A poster. What there is to do today moves in it.
import QtQuick
import style

View {
    id: poster
    readonly property bool calls: view.style.value === 1  // there is something for the player
    readonly property bool closed: view.style.value === 2
    readonly property color paper: calls ? Theme.butter : Theme.panel
    readonly property color ink: calls ? Theme.ink : Theme.text

    Rectangle { x: 3 * Theme.u; y: 4 * Theme.u; width: parent.width; height: parent.height; radius: Theme.radius; color: Theme.shade }
    Rectangle { anchors.fill: parent; radius: Theme.radius; color: poster.paper }
    Item {
        id: sheet
        anchors { left: parent.left; right: parent.right; top: parent.top; bottom: words.top; margins: 6 * Theme.u; bottomMargin: 0 }
        clip: true
        Item {  // 400 by 150, and the drawing goes on at both sides
            id: scene
            readonly property real s: Math.max(sheet.width / 620, sheet.height / 150)
            width: 400 * s; height: 150 * s
            anchors.centerIn: parent
            Picture { name: view.open.picture; width: 620 * scene.s; height: parent.height; anchors.centerIn: parent }
            Loader {
                anchors.fill: parent
                sourceComponent: ({ event_wheel: wheel, event_post: cards, event_regatta: boats })[view.open.picture]
            }
        }
        Rectangle { anchors.fill: parent; visible: Theme.dark; color: Theme.evening }
        Rectangle { anchors.fill: parent; visible: poster.closed; color: Theme.dark ? "#90141d30" : "#90dce6e6" }
    }
    Component {
        id: wheel
        Picture {
            name: "wheel"
            width: 112 * scene.s; height: width
            x: 300 * scene.s - width / 2; y: 8 * scene.s
            NumberAnimation on rotation { running: poster.calls && poster.visible; from: 0; to: 360; duration: 9000; loops: Animation.Infinite }
        }
    }
    Component {
        id: cards
        Item {
            Repeater {
                model: 3
                Item {
                    id: card
                    required property int index
                    x: (160 + 72 * index) * scene.s; y: [23, 30, 26][index] * scene.s
                    width: 62 * scene.s; height: width
                    transformOrigin: Item.Top
                    rotation: [4, -2, -5][index]
                    Postcard { anchors.fill: parent; anchors.topMargin: 4 * scene.s; picture: "postcard" + [2, 5, 7][card.index]; rarity: card.index }
                    Rectangle { width: 5 * scene.s; height: 13 * scene.s; radius: 2 * scene.s; anchors.horizontalCenter: parent.horizontalCenter; y: -3 * scene.s; color: "#e5533d" }
                    SequentialAnimation on rotation {  // the wind wants them
                        running: poster.calls && poster.visible
                        loops: Animation.Infinite
                        NumberAnimation { to: 9; duration: 500 + 60 * card.index; easing.type: Easing.InOutSine }
                        NumberAnimation { to: -7; duration: 560; easing.type: Easing.InOutSine }
                    }
                }
            }
        }
    }
    Component {
        id: boats
        Item {
            Repeater {
                model: 3
                Picture {
                    required property int index
                    name: ["unit28", "unit17", "unit13"][index]
                    width: [58, 76, 104][index] * scene.s; height: width
                    x: [262, 76, 160][index] * scene.s; y: [38, 56, 32][index] * scene.s
                }
            }
            Rectangle { x: -110 * scene.s; y: 121 * scene.s; width: 620 * scene.s; height: 29 * scene.s; color: "#2e6488" }
        }
    }

    Item {
        id: words
        width: parent.width
        height: 52 * Theme.u
        anchors.bottom: parent.bottom
        Column {
            anchors { left: parent.left; leftMargin: Theme.margin; right: clock.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
            Heading { text: view.open.text; color: poster.ink; width: parent.width; font.pixelSize: 24 * Theme.u }
            Label { text: view.state.text; color: poster.ink; opacity: 0.75; width: parent.width; font.pixelSize: Theme.small; font.capitalization: poster.calls && !view.timer.active ? Font.AllUppercase : Font.MixedCase }
        }
        Row {
            id: clock
            spacing: 5 * Theme.u
            anchors { right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter }
            Picture { visible: view.lock.on || view.timer.active; name: view.lock.on ? "lock" : "clock"; width: (view.lock.on ? 34 : 24) * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { visible: view.timer.active; text: view.timer.text; color: poster.ink; font.pixelSize: 20 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    TouchArea { anchors.fill: parent; element: view.open }
}
