import QtQuick
import style

View {
    implicitHeight: rows.height
    RowList {
        id: rows
        element: view.achievements
        scrolls: true
        rowHeight: 76 * Theme.u
        height: Theme.height - Theme.balances - Theme.tabs - 2 * Theme.touch - 3 * Theme.margin
    }
    Label {
        visible: view.achievements.children.rowCount() === 0
        text: front.text("Ui.Achievements.Empty")
        width: parent.width
        soft: true
        horizontalAlignment: Text.AlignHCenter
    }
}
