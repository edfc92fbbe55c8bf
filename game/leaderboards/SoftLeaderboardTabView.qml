import QtQuick
import style

View {
    implicitHeight: Theme.book - Theme.margin

    Podium { id: podium; winners: view.winners; unit: "coin"; pictures: ["treasure", "purse", "purse"] }
    Row {  // and where the player is
        id: own
        anchors { top: podium.bottom; topMargin: Theme.gap }
        width: parent.width
        spacing: Theme.gap
        Picture { id: cup; name: "trophy"; width: 40 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Heading { id: place; element: view.cupPlace; font.pixelSize: 34 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Column {
            width: parent.width - cup.width - place.width - 2 * Theme.gap
            anchors.verticalCenter: parent.verticalCenter
            Label { text: front.text("Ui.Leaderboards.Earners"); width: parent.width; font.pixelSize: Theme.small * 1.1 }
            Label { element: view.refreshTimeText; soft: true; width: parent.width; font.pixelSize: Theme.small }
        }
    }
    PlaceList { places: view.places; mine: view.myPlace; above: 3; anchors { top: own.bottom; topMargin: Theme.gap; left: parent.left; right: parent.right; bottom: parent.bottom } }
}
