import QtQuick
import style

View {
    implicitHeight: Theme.height - Theme.balances - Theme.tabs - 2 * Theme.touch - 3.5 * Theme.margin

    Panel {  // the pot
        id: pot
        width: parent.width
        padding: Theme.gap * 1.25
        Row {
            width: parent.width
            spacing: Theme.gap
            Picture { name: "sea_chest"; width: 52 * Theme.u }
            Column {
                width: parent.width - 60 * Theme.u - last.width - Theme.gap
                Heading { text: front.text("Ui.Leaderboards.Pot") ; font.pixelSize: 18 * Theme.u; width: parent.width }
                Row {
                    spacing: 5 * Theme.u
                    Picture { name: "zirn"; width: 20 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                    Heading { element: view.spent; font.pixelSize: 22 * Theme.u }
                }
            }
            PushButton { id: last; element: view.lastTournament; look: "plain"; text: front.text("Ui.Leaderboards.LastWeek"); anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            id: prizes
            width: parent.width
            spacing: Theme.gap
            Repeater {
                model: view.prizes.children
                SubView { required property var model; element: model.element; width: (prizes.width - 2 * Theme.gap) / 3; height: 74 * Theme.u }
            }
        }
        Row {
            spacing: 4 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            Picture { visible: view.timer.active; name: "clock"; width: 18 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { element: view.timer; font.pixelSize: 17 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Label { element: view.refreshTimeText; soft: true; font.pixelSize: Theme.small; leftPadding: Theme.gap; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    PlaceList { places: view.places; mine: view.myPlace; anchors { top: pot.bottom; topMargin: Theme.margin; left: parent.left; right: parent.right; bottom: parent.bottom } }
}
