import QtQuick
import style

PopUp {
    id: popup
    readonly property real step: 48 * Theme.u  // from row to row
    title: front.text("Ui.Leaderboards.LastWeek")
    close: view.closeButton
    Podium { winners: view.winners; unit: "zirn"; pictures: ["zirn_pack3", "zirn_pack2", "zirn_pack1"]; sheet: 42 * Theme.u }
    Label { text: front.text("Ui.Leaderboards.LastWeek.Text"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
    RowList {
        element: view.places
        scrolls: true
        rowHeight: 44 * Theme.u
        spacing: 4 * Theme.u
        topMargin: -3 * popup.step
        height: Math.max(0, Math.min((view.places.children.count - 3) * popup.step, popup.height - 430 * Theme.u))
    }
}
