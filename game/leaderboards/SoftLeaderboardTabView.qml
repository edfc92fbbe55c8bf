import QtQuick
import style

View {
    implicitHeight: Theme.height - Theme.balances - Theme.tabs - 2 * Theme.touch - 3.5 * Theme.margin

    Panel {
        id: cup
        width: parent.width
        padding: Theme.gap * 1.25
        Row {
            spacing: Theme.margin
            anchors.horizontalCenter: parent.horizontalCenter
            Picture { name: "trophy"; width: 64 * Theme.u }
            Heading { element: view.cupPlace; font.pixelSize: Theme.huge; anchors.verticalCenter: parent.verticalCenter }
        }
        Label { text: front.text("Ui.Leaderboards.Earners"); width: parent.width; horizontalAlignment: Text.AlignHCenter; soft: true; font.pixelSize: Theme.small * 1.1 }
        Label { element: view.refreshTimeText; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
    }
    PlaceList { places: view.places; mine: view.myPlace; anchors { top: cup.bottom; topMargin: Theme.margin; left: parent.left; right: parent.right; bottom: parent.bottom } }
}
