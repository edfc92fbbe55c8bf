import QtQuick
import style

// An answer hangs on the line, and its jar stands on the counter below.
View {
    id: item
    readonly property bool chosen: view.frame.active
    readonly property bool counted: view.percent.active
    Rectangle {
        width: Math.min(parent.width - Theme.gap, 116 * Theme.u)
        height: Math.min(width * 1.16, 124 * Theme.u)
        anchors.horizontalCenter: parent.horizontalCenter
        y: 16 * Theme.u
        radius: 6 * Theme.u
        color: item.chosen ? Theme.butter : Theme.paper
        Rectangle { z: -1; x: 2 * Theme.u; y: 3 * Theme.u; width: parent.width; height: parent.height; radius: parent.radius; color: "#332e6488" }
        Picture { element: item.view.picture; anchors { fill: parent; margins: 8 * Theme.u; bottomMargin: 22 * Theme.u } }
        Heading { element: item.view.number; color: Theme.ink; font.pixelSize: 16 * Theme.u; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 2 * Theme.u } }
        Rectangle { width: 7 * Theme.u; height: 20 * Theme.u; radius: 2 * Theme.u; color: Theme.bark; anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: -11 * Theme.u } }
    }
    Item {
        id: jar
        width: Math.min(parent.width, 104 * Theme.u)
        height: width
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 34 * Theme.u - width * 0.09 }
        Picture { name: "jar"; anchors.fill: parent }
        Repeater {  // one pebble for each 5 % of the votes
            model: item.counted ? Math.ceil(item.view.share.value * 20) : 0
            Rectangle {
                required property int index
                readonly property int row: Math.floor(index / 4)
                width: jar.width * 0.15
                height: width * 0.72
                radius: height / 2
                x: jar.width * (0.19 + (index % 4) * 0.148 + (row % 2) * 0.025)
                y: jar.height * (0.8 - row * 0.1)
                color: ["#6d7688", "#e9dfc8", "#8a93a5", "#d3c5a4", "#565f73"][(index * 3 + row) % 5]
            }
        }
        Rectangle {  // the player's own pebble
            width: jar.width * 0.17
            height: width * 0.72
            radius: height / 2
            color: Theme.butter
            border { color: Theme.side(Theme.butter); width: Theme.u }
            visible: item.chosen
            anchors.horizontalCenter: parent.horizontalCenter
            y: item.counted ? jar.height * (0.8 - Math.ceil(item.view.share.value * 5) * 0.1) : -height * 0.6
            Behavior on y { enabled: item.chosen; NumberAnimation { duration: 420; easing.type: Easing.InQuad } }
        }
    }
    Rectangle {
        visible: item.counted
        anchors { horizontalCenter: jar.horizontalCenter; bottom: parent.bottom; bottomMargin: 4 * Theme.u }
        width: Math.min(parent.width - 2 * Theme.u, 54 * Theme.u)
        height: 24 * Theme.u
        radius: 4 * Theme.u
        color: item.chosen ? Theme.butter : Theme.paper
        Heading { element: item.view.percent; color: Theme.ink; anchors.centerIn: parent; font.pixelSize: 20 * Theme.u }
    }
    TouchArea { anchors.fill: parent; element: item.view.choose }
}
