import QtQuick
import style

PopUp {
    id: days
    title: front.text("Ui.Streak.Title")
    close: view.close

    Column {
        width: parent.width
        Heading { text: days.view.days.text; font.pixelSize: Theme.huge * 1.3; anchors.horizontalCenter: parent.horizontalCenter }
        Label { text: front.text("Ui.Streak.InARow"); soft: true; anchors.horizontalCenter: parent.horizontalCenter }
    }
    SubView { element: view.week; width: parent.width; height: item ? item.implicitHeight : 0 }
    Label {
        visible: view.left.active
        text: front.text("Ui.Streak.Left", [view.left.text])
        soft: true
        font.pixelSize: Theme.small
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Column {
        width: parent.width
        spacing: Theme.gap
        ListRow { width: parent.width; picture: "coin"; title: days.view.bonus.text; note: days.view.income.text }
        ListRow { width: parent.width; picture: "zirn"; title: "x" + days.view.hard.text; note: days.view.status.text }
        ListRow { width: parent.width; picture: "flag_frozen"; title: front.text("Ui.Streak.Freeze") + ": " + days.view.freeze.text; note: front.text("Ui.Streak.FreezeNote") }
    }
}
