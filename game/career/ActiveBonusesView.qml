import QtQuick
import style

// Dr Lull's blackboard with the sum, and below it what goes into that. The less there is, the larger is the board.
View {
    id: page
    readonly property int helps: { let sum = 0; for (let i = 0; i < rows.count; ++i) sum += rows.itemAt(i).inSight; return sum }
    readonly property int lines: 3 - Math.ceil(helps / 3)  // left for the board; with seven helpers it shares the first one
    readonly property real cell: Math.floor((width - 2 * Theme.gap) / 3)
    implicitHeight: 3 * Theme.third + 2 * Theme.gap

    component Drawn: Picture { width: Math.min(board.width / 3.7, board.height * 0.4); anchors.verticalCenter: parent.verticalCenter }
    component Chalk: Heading { color: Theme.paper; font.pixelSize: 40 * Theme.u; anchors.verticalCenter: parent.verticalCenter }

    Flow {
        anchors.fill: parent
        spacing: Theme.gap
        Rectangle {
            width: page.lines ? page.width : 2 * page.cell + Theme.gap
            height: Math.max(1, page.lines) * (Theme.third + Theme.gap) - Theme.gap
            radius: Theme.radius * 0.75
            color: Theme.bark
            Rectangle {
                id: board
                readonly property bool counts: page.view.sum.active
                anchors { fill: parent; margins: 6 * Theme.u }
                radius: Theme.radius * 0.4
                color: Theme.dark ? Theme.shade : Theme.ink
                Heading {
                    element: page.view.sum
                    color: Theme.butter
                    font.pixelSize: Math.min(board.height * 0.42, board.width * 0.32)
                    height: board.height * 0.48
                    width: parent.width - 2 * Theme.gap
                    x: Theme.gap
                    horizontalAlignment: Text.AlignHCenter
                }
                Row {
                    visible: !board.counts && page.lines > 1
                    spacing: Theme.gap / 2
                    height: board.height * (page.helps ? 0.48 : 0.64)
                    anchors.horizontalCenter: parent.horizontalCenter
                    Drawn { name: "card7" }
                    Chalk { text: "+" }
                    Drawn { name: "card8" }
                    Chalk { text: "=" }
                    Drawn { name: "coin" }
                }
                Picture { id: doctor; name: "card9"; width: Math.min(board.height * 0.56, board.width * 0.48); anchors { left: parent.left; bottom: parent.bottom } }
                Heading {
                    text: front.text(board.counts ? "Ui.ActiveBonuses.Sum" : "Ui.ActiveBonuses.None")
                    color: Theme.paper
                    font.pixelSize: Math.min(28 * Theme.u, board.height * 0.13)
                    wrapMode: Text.Wrap
                    fontSizeMode: Text.Fit
                    height: doctor.height
                    anchors { left: doctor.right; right: parent.right; rightMargin: Theme.gap; bottom: parent.bottom }
                }
            }
        }
        Repeater {
            id: rows
            model: page.view.bonuses.children
            SubView {
                required property var model
                required property int index
                readonly property int place: { let before = 0; for (let i = 0; i < index; ++i) before += rows.itemAt(i).inSight; return before }
                readonly property int abreast: page.lines && place >= page.helps - page.helps % 3 ? page.helps % 3 : 3
                element: model.element
                width: Math.floor((page.width - (abreast - 1) * Theme.gap) / abreast)
                height: Theme.third
            }
        }
    }
}
