// The cards of one season, like a page of an album.
import QtQuick
import style

View {
    id: block
    implicitHeight: cards.height + 48 * Theme.u
    Heading { id: season; text: view.season.text; height: 30 * Theme.u }
    Grid {
        id: cards
        readonly property real side: (width - 2 * spacing) / 3
        anchors { top: season.bottom; left: parent.left; right: parent.right }
        columns: 3
        spacing: Theme.gap * 1.25
        Repeater {
            model: block.view.cards.children
            SubView {
                required property var model
                element: model.element
                width: cards.side; height: cards.side + 24 * Theme.u
            }
        }
    }
}
