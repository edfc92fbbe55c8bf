import QtQuick
import style

PopUp {
    title: front.text("Ui.Streak.Save.Title")
    paid: true
    Rectangle {
        width: parent.width
        height: 96 * Theme.u
        radius: Theme.radius
        color: Theme.dark ? Theme.inset : Theme.wool
        Speech { person: "card12"; text: front.text("Ui.Streak.Save.Text"); x: Theme.gap; y: Theme.gap; width: parent.width - 2 * Theme.gap }
    }
    Row {
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Picture { name: "flag_missed"; width: 44 * Theme.u; rotation: 14; anchors.verticalCenter: parent.verticalCenter }
        Heading { text: view.days.text; font.pixelSize: Theme.huge; anchors.verticalCenter: parent.verticalCenter }
        InARow { days: view.days.text; anchors.verticalCenter: parent.verticalCenter }
    }
    Column {
        width: parent.width
        spacing: Theme.gap
        SubView { element: view.prizes; width: parent.width; height: item ? item.implicitHeight : 0 }
        Label { text: front.text("Ui.Streak.Save.Anew", [view.anew.text]); width: parent.width; horizontalAlignment: Text.AlignHCenter }
    }
    Column {
        width: parent.width
        spacing: Theme.gap
        visible: !view.warning.on
        PushButton { element: view.buy; text: front.text("Ui.Streak.Save.Buy"); picture: "zirn"; note: view.price.text; width: parent.width; height: Theme.touch + 12 * Theme.u }
        PushButton { element: view.close; text: front.text("Ui.Streak.Save.Close"); look: "plain"; width: parent.width }
    }
    Column {
        width: parent.width
        spacing: Theme.gap
        visible: view.warning.on
        Label { text: front.text("Ui.Streak.Save.Sure"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
        PushButton { element: view.cancel; text: front.text("Ui.Streak.Save.Cancel"); width: parent.width }
        PushButton { element: view.ok; text: front.text("Ui.Streak.Save.Accept"); look: "stop"; width: parent.width }
    }
}
