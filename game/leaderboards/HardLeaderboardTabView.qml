import QtQuick
import style

View {
    implicitHeight: Theme.book - Theme.margin

    Podium {
        id: podium
        winners: view.winners
        prizes: view.prizes
        sheet: 55 * Theme.u
        unit: "zirn"
        x: -Theme.margin; y: -Theme.margin
        width: parent.width + 2 * Theme.margin
        Row {  // on the left, as the lighthouse stands on the right
            spacing: Theme.gap
            Balance { element: view.timer; picture: "clock"; anchors.verticalCenter: parent.verticalCenter }
            PushButton { element: view.lastTournament; look: "plain"; size: 20 * Theme.u; height: 40 * Theme.u; text: front.text("Ui.Leaderboards.LastWeek") }
        }
    }
    Label { id: why; text: front.text("Ui.Leaderboards.Spenders"); width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 13.5 * Theme.u; anchors { top: podium.bottom; topMargin: Theme.gap / 2 } }
    PlaceList { places: view.places; mine: view.myPlace; note: view.refreshTimeText; above: 3; anchors { top: why.bottom; topMargin: Theme.gap / 2; left: parent.left; right: parent.right; bottom: aim.visible ? aim.top : parent.bottom; bottomMargin: aim.visible ? Theme.gap : 0 } }
    Rectangle {
        id: aim
        visible: view.invitation.active
        width: parent.width; height: 38 * Theme.u
        anchors.bottom: parent.bottom
        radius: Theme.radius * 0.6
        color: Theme.butter
        Picture { id: zirn; name: "zirn"; width: 30 * Theme.u; x: Theme.gap; anchors.verticalCenter: parent.verticalCenter }
        Heading { element: view.invitation; color: Theme.ink; font.pixelSize: 19 * Theme.u; anchors { left: zirn.right; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
    }
}
