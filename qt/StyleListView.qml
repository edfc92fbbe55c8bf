// One long list, as a screen has it.
import QtQuick
import style

View {
    anchors.fill: parent
    Rectangle { anchors.fill: parent; color: Theme.background }
    RowList { element: view.rows; scrolls: true; anchors.fill: parent }
}
