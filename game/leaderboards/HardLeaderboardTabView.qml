import QtQuick
import style

View {
    implicitHeight: Theme.book - Theme.margin

    Podium { id: podium; winners: view.winners; unit: "zirn"; pictures: ["zirn_pack3", "zirn_pack2", "zirn_pack1"]; box: 60 * Theme.u }
    Panel {  // what comes back to them, out of the pot
        id: pot
        anchors.top: podium.bottom
        width: parent.width
        padding: Theme.gap
        Label { text: front.text("Ui.Leaderboards.Spenders"); width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small * 1.1 }
        Row {
            width: parent.width
            spacing: Theme.gap
            Picture { id: chest; name: "sea_chest"; width: 44 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Column {
                width: parent.width - chest.width - last.width - 2 * Theme.gap
                anchors.verticalCenter: parent.verticalCenter
                Row {
                    width: parent.width
                    spacing: 4 * Theme.u
                    Heading { id: spent; element: view.spent; font.pixelSize: 22 * Theme.u }
                    Heading { text: front.text("Ui.Leaderboards.Pot"); font.pixelSize: 17 * Theme.u; width: parent.width - spent.width - parent.spacing; anchors.baseline: spent.baseline }
                }
                Row {
                    visible: view.timer.active
                    spacing: 4 * Theme.u
                    Picture { name: "clock"; width: 16 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                    Heading { element: view.timer; color: Theme.soft; font.pixelSize: 16 * Theme.u }
                }
            }
            PushButton { id: last; element: view.lastTournament; look: "plain"; text: front.text("Ui.Leaderboards.LastWeek"); anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            id: prizes
            width: parent.width
            spacing: Theme.gap
            Repeater {
                model: view.prizes.children
                SubView { required property var model; element: model.element; width: (prizes.width - 2 * Theme.gap) / 3; height: 52 * Theme.u }
            }
        }
        Label { element: view.refreshTimeText; visible: !podium.low; soft: true; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    }
    PlaceList { places: view.places; mine: view.myPlace; above: 3; anchors { top: pot.bottom; topMargin: Theme.gap * 1.5; left: parent.left; right: parent.right; bottom: parent.bottom } }
}
