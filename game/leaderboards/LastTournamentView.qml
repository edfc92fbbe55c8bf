import QtQuick
import style

PopUp {
    id: popup
    title: front.text("Ui.Leaderboards.LastWeek")
    close: view.closeButton
    Label { text: front.text("Ui.Leaderboards.LastWeek.Text"); width: parent.width; horizontalAlignment: Text.AlignHCenter; soft: true }
    RowList { element: view.places; scrolls: true; rowHeight: 44 * Theme.u; spacing: 4 * Theme.u; height: Math.min(view.places.children.rowCount() * 48 * Theme.u, popup.height - 220 * Theme.u) }
}
