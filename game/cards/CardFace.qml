// Somebody's picture on the colour of their rarity: CardFace { picture: "card7"; rarity: 2 }
import QtQuick
import style

Item {
    id: face
    property string picture: ""
    property int rarity: 0
    property bool known: true  // paler while the player doesn't own it
    property real radius: Theme.radius * 0.75
    readonly property color tone: ["#b9d3a2", "#a9d3df", "#c6b2d3"][rarity]
    readonly property color label: ["#5d8444", "#2e6488", "#5f4473"][rarity]

    Rectangle {
        anchors.fill: parent
        radius: face.radius
        color: face.known ? face.tone : Theme.inset
    }
    Rectangle {  // the morning behind them
        width: Math.min(parent.width, parent.height) * 0.86; height: width; radius: width / 2
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: height * 0.08 }
        color: "#40fbf5e7"
        visible: face.known
    }
    Picture {
        name: face.picture
        height: Math.min(parent.height, parent.width) * 1.02; width: height
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: -height * 0.094 }
        opacity: face.known ? 1 : 0.38
    }
}
