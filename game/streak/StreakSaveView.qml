import QtQuick
import style

PopUp {
    title: front.text("Ui.Streak.Save.Title")
    Picture { name: "flag_missed"; width: 84 * Theme.u; rotation: 14; anchors.horizontalCenter: parent.horizontalCenter }
    Column {
        width: parent.width
        Heading { text: view.days.text; font.pixelSize: Theme.huge; anchors.horizontalCenter: parent.horizontalCenter }
        InARow { days: view.days.text; anchors.horizontalCenter: parent.horizontalCenter }
    }
    Label {
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        text: front.text(view.warning.on ? "Ui.Streak.Save.Sure" : "Ui.Streak.Save.Text")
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
        PushButton { element: view.cancel; text: front.text("Ui.Streak.Save.Cancel"); width: parent.width }
        PushButton { element: view.ok; text: front.text("Ui.Streak.Save.Accept"); look: "stop"; width: parent.width }
    }
}
