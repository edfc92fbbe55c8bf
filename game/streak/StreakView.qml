import QtQuick
import style

PopUp {
    id: days
    title: front.text("Ui.Streak.Title")
    close: grows ? null : view.close
    readonly property bool grows: view.before.active  // true while the old number rolls into the new one

    Column {
        width: parent.width
        Item {
            id: counter
            readonly property real way: days.grows ? Math.pow(view.counts.value, 4) : 1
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
        InARow { days: view.days.text; anchors.horizontalCenter: parent.horizontalCenter }
    }
    SubView { element: view.week; width: parent.width; height: item ? item.implicitHeight : 0 }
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
        SubView { element: view.prizes; width: parent.width; height: item ? item.implicitHeight : 0 }
        Label { element: view.requirement; width: parent.width; horizontalAlignment: Text.AlignHCenter }
        Label {
            visible: view.left.active
            text: front.text("Ui.Streak.Left", [view.left.text])
            soft: true
            font.pixelSize: Theme.small
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
    }
}
