// A membership: a cup, and what the membership brings.
import QtQuick
import style

View {
    id: item
    readonly property bool mine: view.mine.on
    readonly property bool sold: view.open.interactable
    implicitHeight: 96 * Theme.u

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        color: Theme.panel
        border { color: item.mine ? Theme.glass : Theme.shade; width: (item.mine ? 3 : 2) * Theme.u }
    }
    Picture {
        id: cup
        element: view.icon
        width: 62 * Theme.u; height: width
        anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        opacity: item.sold || item.mine ? 1 : 0.45
    }
    component Bonus: Column {  // a bonus, in the same column for all memberships, so that they can be compared
        property string picture: ""
        property QtObject element: null
        width: Math.min(parent.width * 0.38, 64 * Theme.u)
        Picture { name: parent.picture; width: 20 * Theme.u }
        Heading { text: parent.element ? parent.element.text : ""; font.pixelSize: 17 * Theme.u }
    }
    Column {
        anchors { left: cup.right; right: sign.left; margins: Theme.gap; verticalCenter: parent.verticalCenter }
        spacing: 3 * Theme.u
        opacity: cup.opacity
        Heading { element: view.name; width: parent.width }
        Row {
            width: parent.width
            Bonus { picture: "coin"; element: item.view.income }
            Bonus { picture: "moon"; element: item.view.night }
            Bonus { picture: "quests"; element: item.view.errands }
        }
    }
    Column {
        id: sign
        width: 92 * Theme.u
        spacing: 1 * Theme.u
        anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        PushButton { element: view.open; width: parent.width; height: 44 * Theme.u }
        Label { element: view.lasts; visible: item.sold; color: Theme.text; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
        Row {
            visible: item.sold
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 2 * Theme.u
            Picture { name: "star"; width: 13 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { text: view.points.text; font.pixelSize: 14 * Theme.u; color: Theme.soft; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
