import QtQuick
import style

// What the next day brings, large, and below it what more days in a row do.
View {
    id: prizes
    implicitHeight: column.height
    readonly property int later: view.freeze.active ? 3 : 2
    Column {
        id: column
        width: parent.width
        spacing: Theme.gap
        Rectangle {
            width: parent.width
            height: 96 * Theme.u
            radius: Theme.radius
            color: Theme.sheet(Theme.sky)
            Item {
                anchors { fill: parent; leftMargin: Theme.radius * 0.3; rightMargin: Theme.radius * 0.3 }
                clip: true
                Picture { name: "rays"; opacity: Theme.dark ? 0.08 : 0.35; width: parent.width * 1.1; anchors.centerIn: parent }
            }
            Column {
                anchors.centerIn: parent
                width: parent.width - 2 * Theme.gap
                Label { text: prizes.view.day.text; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    spacing: Theme.gap
                    Picture { name: "coin"; width: 42 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                    Heading { text: prizes.view.fares.text; font.pixelSize: Theme.huge; anchors.verticalCenter: parent.verticalCenter }
                }
            }
        }
        Row {
            width: parent.width
            spacing: Theme.gap
            Tile { among: prizes.later; picture: "coin"; amount: prizes.view.bonus.text + " " + front.text("Ui.Streak.MoreFares"); note: prizes.view.income.text }
            Tile { among: prizes.later; picture: "zirn"; amount: prizes.view.hard.text; note: prizes.view.status.text }
            Tile { visible: prizes.view.freeze.active; picture: "flag_frozen"; amount: front.text("Ui.Streak.Freeze") + ": " + prizes.view.freeze.text; note: front.text("Ui.Streak.FreezeNote") }
        }
    }
}
