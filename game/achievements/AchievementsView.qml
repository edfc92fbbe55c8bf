import QtQuick
import style

View {
    implicitHeight: rows.height - Theme.margin
    CardGrid {
        id: rows
        element: view.achievements
        scrolls: true
        height: Theme.book  // down to the bar
    }
    Panel {
        visible: view.achievements.children.rowCount() === 0
        width: parent.width
        Picture { name: "trophy"; width: 84 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Label { text: front.text("Ui.Achievements.Empty"); width: parent.width; soft: true; horizontalAlignment: Text.AlignHCenter }
    }
}
