import QtQuick
import style

View {
    readonly property real room: Theme.book - Theme.margin
    implicitHeight: status.inSight ? Math.max(room, status.y + status.height) : room

    Item {  // the bay
        id: bay
        width: parent.width
        height: Math.min(128 * Theme.u, Theme.height * 0.15)
        clip: true
        Picture { name: "event_regatta"; width: Math.max(parent.width, 620 / 150 * parent.height); height: width * 150 / 620; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom } }
        Rectangle { anchors.fill: parent; visible: Theme.dark; color: Theme.evening }
        Repeater {
            model: view.boats.active ? view.boats.children : null
            SubView {
                required property var model
                required property int index
                element: model.element
                readonly property real way: element.of.way.value
                x: (bay.width - 76 * Theme.u) * (0.02 + 0.96 * way)
                y: bay.height - (66 + [22, 14, 0, 8][index]) * Theme.u
                z: [0, 1, 3, 2][index]
                Behavior on x { NumberAnimation { duration: 900; easing.type: Easing.InOutQuad } }
            }
        }
        Rectangle {
            width: time.implicitWidth + 40 * Theme.u; height: 26 * Theme.u; radius: height / 2
            x: Theme.gap; y: Theme.gap
            visible: view.timerText.active
            color: Theme.panel
            Picture { name: "clock"; width: 18 * Theme.u; x: 7 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { id: time; element: view.timerText; font.pixelSize: 18 * Theme.u; x: 29 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    Row {
        id: leagues
        anchors { top: bay.bottom; topMargin: Theme.gap; left: parent.left; right: parent.right }
        spacing: 4 * Theme.u
        Repeater {
            model: view.leagues.children
            SubView { required property var model; element: model.element; width: (leagues.width - 16 * Theme.u) / 5; height: 62 * Theme.u }
        }
    }
    Column {
        id: advice
        anchors { top: leagues.bottom; topMargin: Theme.gap * 1.25; left: parent.left; right: parent.right }
        Heading { element: view.merge; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 20 * Theme.u }
        Label { element: view.leagueRecommendationText; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small * 1.1 }
        Label { element: view.refreshTimeText; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
    }
    PlaceList { places: view.places; mine: view.myPlace; anchors { top: advice.bottom; topMargin: Theme.gap; left: parent.left; right: parent.right; bottom: parent.bottom } }
    SubView { id: status; element: view.status; height: item ? item.implicitHeight : 0; width: parent.width; anchors { top: leagues.bottom; topMargin: Theme.margin } }
}
