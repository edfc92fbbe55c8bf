import QtQuick
import style

View {
    implicitHeight: Theme.book - Theme.margin

    Podium {
        id: podium
        winners: view.winners
        prizes: view.prizes
        sheet: 60 * Theme.u
        unit: "zirn"
        pictures: ["zirn_pack3", "zirn_pack2", "zirn_pack1"]
        x: -Theme.margin; y: -Theme.margin
        width: parent.width + 2 * Theme.margin
        Balance { id: clock; element: view.timer; picture: "clock" }
        Balance { element: view.spent; picture: "sea_chest"; anchors { left: clock.right; leftMargin: Theme.gap } }  // what all have spent
        PushButton { element: view.lastTournament; look: "plain"; text: front.text("Ui.Leaderboards.LastWeek"); anchors.right: parent.right }
    }
    Label { id: why; text: front.text("Ui.Leaderboards.Spenders"); width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 13.5 * Theme.u; anchors { top: podium.bottom; topMargin: Theme.gap } }
    PlaceList { places: view.places; mine: view.myPlace; note: view.refreshTimeText; above: 3; anchors { top: why.bottom; topMargin: Theme.gap; left: parent.left; right: parent.right; bottom: parent.bottom } }
}
