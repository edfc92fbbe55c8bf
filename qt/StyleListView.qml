// A screen with one long list, for the tests of the style.
import QtQuick
import style

View {
    anchors.fill: parent
    Rectangle {
        anchors.fill: parent
        color: Theme.background
    }
    RowList {
        element: view.rows
        scrolls: true
        anchors.fill: parent
    }
}
