// Something won: its picture on a card of its colour, how much of it, and what it is called. It can fly in from another
// place: Prize { from: parcel; arrived: view.fly.value; ... }
import QtQuick
import style

Piece {
    id: prize
    property string picture: ""
    property string amount: ""
    property string name: ""
    property color card: Theme.butter
    property Item from: null
    property real arrived: 1  // 0: at `from`; 1: at its own place
    implicitWidth: 92 * Theme.u
    implicitHeight: width * 1.12 + (title.visible ? title.implicitHeight + 2 * Theme.u : 0)

    readonly property real size: width
    readonly property point away: {
        if (!from || arrived >= 1) return Qt.point(0, 0)
        const start = from.mapToItem(parent, from.width / 2, from.height / 2)
        return Qt.point((start.x - x - width / 2) * (1 - arrived), (start.y - y - height / 2) * (1 - arrived))
    }
    transform: [
        Scale {
            origin { x: prize.width / 2; y: prize.height / 2 }
            xScale: 0.3 + 0.7 * prize.arrived; yScale: xScale
        },
        Translate { x: prize.away.x; y: prize.away.y }
    ]

    Rectangle {
        y: 4 * Theme.u
        width: prize.size; height: prize.size * 1.12
        radius: Theme.radius
        color: Theme.side(prize.card)
    }
    Rectangle {
        width: prize.size; height: prize.size * 1.12
        radius: Theme.radius
        color: prize.card
        Rectangle {
            anchors { fill: parent; margins: prize.size * 0.06; bottomMargin: prize.size * 0.3 }
            radius: Theme.radius * 0.7
            color: "#55fbf5e7"
        }
        Picture {
            name: prize.picture
            width: prize.size * 0.66
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: prize.size * 0.11 }
        }
        Heading {
            text: prize.amount
            color: Theme.on(prize.card)
            width: parent.width - Theme.gap
            height: prize.size * 0.28
            horizontalAlignment: Text.AlignHCenter
            font.pixelSize: prize.size * 0.27
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        }
    }
    Label {
        id: title
        text: prize.name
        width: prize.width
        anchors.bottom: parent.bottom
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: Theme.small
    }
}
