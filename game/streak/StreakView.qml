import QtQuick
import style

PopUp {
    id: days
    title: front.text("Ui.Streak.Title")
    close: grows ? null : view.close
    readonly property bool grows: view.before.active  // true while the old number rolls into the new one
    readonly property bool begins: !grows && view.days.text === "0"

    Green {
        height: 216 * Theme.u
        Item {
            id: counter
            readonly property real way: days.grows ? Math.pow(view.counts.value, 4) : 1
            y: 8 * Theme.u
            visible: !days.begins
            width: parent.width
            height: 58 * Theme.u
            clip: true
            component Days: Heading {
                font.pixelSize: Theme.huge * 1.3
                anchors.horizontalCenter: parent.horizontalCenter
                height: parent.height
            }
            Days { text: days.view.before.text; visible: days.grows; y: -height * counter.way }
            Days { text: days.view.days.text; y: height * (1 - counter.way) }
        }
        InARow { visible: !days.begins; days: view.days.text; soft: false; anchors { horizontalCenter: parent.horizontalCenter; top: counter.bottom } }
        Heading { visible: days.begins; text: view.requirement.text; width: parent.width - 2 * Theme.gap; height: 96 * Theme.u; horizontalAlignment: Text.AlignHCenter }
        SubView { element: view.week; width: parent.width; height: 92 * Theme.u; y: 92 * Theme.u }
    }
    PushButton {
        visible: days.grows
        element: days.grows ? view.close : null  // only one button may paint view.close at a time
        text: front.text("Ui.Streak.Take")
        picture: ""
        width: parent.width
    }
    Column {
        visible: !days.grows
        width: parent.width
        spacing: Theme.gap
        component Line: Label { width: parent.width; horizontalAlignment: Text.AlignHCenter }
        Line { element: view.day }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: Theme.gap
            Picture { name: "coin"; width: 42 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { element: view.fares; font.pixelSize: Theme.huge; anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            width: parent.width
            component Later: Column {
                id: later
                property string picture: ""
                property string amount: ""
                property string when: ""
                width: parent.width / (view.freeze.active ? 3 : 2)
                Picture { name: later.picture; width: 26 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
                Heading { text: later.amount; font.pixelSize: 20 * Theme.u; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                Label { text: later.when; soft: true; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
            }
            Later { picture: "coin"; amount: view.bonus.text + " " + front.text("Ui.Streak.MoreFares"); when: view.income.text }
            Later { picture: "zirn"; amount: view.hard.text; when: view.status.text }
            Later { visible: view.freeze.active; picture: "flag_frozen"; amount: view.freeze.text; when: front.text("Ui.Streak.Freeze") }
        }
        Line { element: view.requirement; visible: element.active && !days.begins }
        Line {
            visible: view.left.active && !view.requirement.active
            text: front.text("Ui.Streak.Left", [view.left.text])
            soft: true
            font.pixelSize: Theme.small
        }
    }
}
