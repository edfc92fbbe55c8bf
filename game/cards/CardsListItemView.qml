import QtQuick
import style

View {
    id: tile
    readonly property bool own: view.level.active
    implicitHeight: 158 * Theme.u

    Rectangle { y: 4 * Theme.u; width: parent.width; height: parent.height; radius: Theme.radius; color: Theme.shade }
    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: Theme.panel
        border { color: Theme.butter; width: view.focusCard.active ? 4 * Theme.u : 0 }
    }
    CardFace {
        id: face
        picture: view.card.picture
        rarity: view.rarity.value
        known: tile.own
        height: 96 * Theme.u
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: 7 * Theme.u }
    }
    Rectangle {  // its level
        visible: tile.own
        width: 26 * Theme.u; height: width; radius: width / 2
        anchors { left: face.left; top: face.top; margins: -3 * Theme.u }
        color: Theme.ink
        border { color: Theme.paper; width: 2 * Theme.u }
        Heading { text: view.level.text; color: Theme.paper; font.pixelSize: 17 * Theme.u; anchors.centerIn: parent }
    }
    Rectangle {  // what it does
        width: 26 * Theme.u; height: width; radius: width / 2
        anchors { right: face.right; bottom: face.bottom; margins: 3 * Theme.u }
        color: "#e6fbf5e7"
        Picture { element: view.skill; width: 19 * Theme.u; anchors.centerIn: parent }
    }
    Rectangle {
        visible: view.activity.active
        width: 26 * Theme.u; height: width; radius: width / 2
        anchors { left: face.left; bottom: face.bottom; margins: 3 * Theme.u }
        color: Theme.ink
        Picture { element: view.activity; width: 20 * Theme.u; anchors.centerIn: parent }
    }
    Heading {
        text: view.card.text
        width: face.width
        height: 24 * Theme.u
        anchors { horizontalCenter: parent.horizontalCenter; top: face.bottom; topMargin: 2 * Theme.u }
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: 18 * Theme.u
        color: tile.own ? Theme.text : Theme.soft
    }
    Bar {
        element: view.experience
        text: view.experienceText.text
        fill: view.experience.value >= 1 ? Theme.butter : Theme.glass
        height: 20 * Theme.u
        anchors { left: face.left; right: face.right; bottom: parent.bottom; bottomMargin: 7 * Theme.u }
    }
    Row {
        visible: !tile.own
        spacing: 3 * Theme.u
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 6 * Theme.u }
        Picture { element: view.way; width: 22 * Theme.u }
        Label {
            text: view.openCardText.text
            soft: true
            width: Math.min(implicitWidth, face.width - 25 * Theme.u)
            height: 22 * Theme.u
            font.pixelSize: Theme.small
            fontSizeMode: Text.Fit
            minimumPixelSize: 8 * Theme.u
            verticalAlignment: Text.AlignVCenter
            wrapMode: Text.Wrap
        }
    }
    Rectangle {  // somebody can learn something
        id: arrow
        visible: view.upgradable.active
        width: 30 * Theme.u; height: width; radius: width / 2
        anchors { right: parent.right; top: parent.top; margins: -5 * Theme.u }
        color: Theme.glass
        border { color: Theme.panel; width: 2 * Theme.u }
        Heading { text: "↑"; color: Theme.paper; font.pixelSize: 20 * Theme.u; anchors.centerIn: parent }
        SequentialAnimation on anchors.topMargin {
            running: arrow.visible && tile.visible
            loops: Animation.Infinite
            NumberAnimation { to: -9 * Theme.u; duration: 380; easing.type: Easing.OutQuad }
            NumberAnimation { to: -5 * Theme.u; duration: 380; easing.type: Easing.InQuad }
            PauseAnimation { duration: 900 }
        }
    }
    Badge { element: view.notification; visible: view.notification.active && !arrow.visible; anchors { right: parent.right; top: parent.top; margins: -4 * Theme.u } }
    TouchArea { anchors.fill: parent; element: view.card }
}
