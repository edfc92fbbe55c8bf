import QtQuick
import style

// A question, and its jars on a shelf, the fullest one first and largest. Where the player can still vote, they are empty.
View {
    id: row
    readonly property bool votes: view.show.text !== ""
    implicitHeight: all.implicitHeight + 2 * Theme.gap
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: Theme.inset }
    Column {
        id: all
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: Theme.gap }
        Heading { element: row.view.question; width: parent.width; wrapMode: Text.Wrap; fontSizeMode: Text.FixedSize; font.pixelSize: 20 * Theme.u; lineHeight: 0.9 }
        Row {
            spacing: 4 * Theme.u
            Picture { element: row.view.timeIcon; name: "clock"; width: 14 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Label { element: row.view.date; soft: true; font.pixelSize: Theme.small }
        }
        Item {
            width: parent.width
            readonly property Item shelf: row.votes ? sign : plank
            height: shelf.height + (row.votes ? 86 : 132) * Theme.u
            Rectangle { id: plank; visible: !row.votes; width: parent.width; height: 22 * Theme.u; radius: 3 * Theme.u; anchors.bottom: parent.bottom; color: Theme.side(Theme.bark) }
            PushButton { id: sign; visible: row.votes; text: row.view.show.text; width: parent.width; anchors.bottom: parent.bottom }
            Row {
                id: jars
                anchors { fill: parent; bottomMargin: parent.shelf.height - plank.height }
                Repeater {
                    id: answers
                    model: row.view.answers.children
                    SubView {
                        required property var model
                        required property int index
                        element: model.element
                        width: jars.width * (row.votes ? 1 / answers.count : (index ? 1 : 1.5) / (answers.count + 0.5))
                        height: jars.height
                    }
                }
            }
        }
    }
    TouchArea { anchors.fill: parent; element: row.view.show }
}
