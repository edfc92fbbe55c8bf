import QtQuick
import style

// A question, and its jars on a shelf, the fullest one first and largest. Where the player can still vote, they are empty.
View {
    id: row
    implicitHeight: all.implicitHeight + 2 * Theme.gap
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: Theme.inset }
    Column {
        id: all
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.gap }
        spacing: 4 * Theme.u
        Heading { element: row.view.question; width: parent.width; wrapMode: Text.Wrap; fontSizeMode: Text.FixedSize; font.pixelSize: 19 * Theme.u; lineHeight: 0.9 }
        Row {
            spacing: 4 * Theme.u
            Picture { element: row.view.timeIcon; name: "clock"; width: 14 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Label { element: row.view.date; soft: true; font.pixelSize: Theme.small }
        }
        Item {
            width: parent.width
            height: 94 * Theme.u
            Rectangle { width: parent.width; height: 20 * Theme.u; radius: 3 * Theme.u; anchors.bottom: parent.bottom; color: Theme.side(Theme.bark) }
            Row {
                anchors.fill: parent
                Repeater {
                    id: answers
                    model: row.view.answers.children
                    SubView {
                        required property var model
                        required property int index
                        readonly property real winner: row.view.show.text || answers.count < 2 ? 1 / answers.count : 0.44
                        element: model.element
                        width: all.width * (index ? (1 - winner) / (answers.count - 1) : winner)
                        height: parent.height
                    }
                }
            }
        }
        PushButton { visible: text !== ""; text: row.view.show.text; width: parent.width }
    }
    TouchArea { anchors.fill: parent; element: row.view.show }
}
