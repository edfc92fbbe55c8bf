// The cards of one season, pegged to washing lines.
import QtQuick
import style

View {
    id: block
    readonly property real side: (width - 2 * Theme.margin - 2 * Theme.gap) / 3
    readonly property real row: side + 46 * Theme.u
    readonly property int lines: Math.max(3, Math.ceil(cards.count / 3))
    implicitHeight: lines * row + 40 * Theme.u
    Heading { id: season; text: view.season.text; x: Theme.margin; height: 30 * Theme.u }
    Repeater {
        model: block.lines
        Rectangle {
            required property int index
            y: season.height + 8 * Theme.u + index * block.row
            width: block.width; height: 2.5 * Theme.u
            color: Theme.bark
        }
    }
    Repeater {  // places for those that may come
        model: Math.max(0, 3 * block.lines - cards.count)
        Item {
            required property int index
            readonly property int place: cards.count + index
            width: block.side; height: width
            x: Theme.margin + place % 3 * (block.side + Theme.gap)
            y: season.height + 12 * Theme.u + Math.floor(place / 3) * block.row
            Rectangle { anchors { fill: parent; margins: 6 * Theme.u } radius: 4 * Theme.u; color: Theme.paper; opacity: 0.28 }
            Peg { anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
    Repeater {
        id: cards
        model: block.view.cards.children
        SubView {
            id: card
            required property var model
            required property int index
            element: model.element
            width: block.side; height: block.side + 24 * Theme.u
            x: Theme.margin + index % 3 * (block.side + Theme.gap)
            y: season.height + 12 * Theme.u + Math.floor(index / 3) * block.row
            Peg { anchors.horizontalCenter: parent.horizontalCenter }
        }
    }
}
