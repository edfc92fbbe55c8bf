import QtQuick
import style

View {
    id: row
    implicitHeight: texts.implicitHeight + 2 * Theme.gap
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: Theme.inset }
    Picture { id: first; element: row.view.first; width: 46 * Theme.u; anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
    Column {
        id: texts
        anchors { left: first.right; right: show.left; margins: Theme.gap; verticalCenter: parent.verticalCenter }
        Heading { element: row.view.question; width: parent.width; wrapMode: Text.Wrap; fontSizeMode: Text.FixedSize; font.pixelSize: 18 * Theme.u }
        Row {
            spacing: 4 * Theme.u
            Picture { element: row.view.timeIcon; name: "clock"; width: 14 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Label { element: row.view.date; soft: true; font.pixelSize: Theme.small }
        }
        // Each place stays on one line.
        Label { text: row.view.result.text.replace(/([^,]) /g, "$1\u2060\u00a0"); soft: true; font.pixelSize: Theme.small; width: parent.width }
    }
    PushButton { id: show; element: row.view.show; look: row.view.timeIcon.active ? "main" : "plain"; picture: "eye"; width: Theme.touch; anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
}
