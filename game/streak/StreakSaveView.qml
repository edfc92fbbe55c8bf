import QtQuick
import style

PopUp {
    title: front.text("Ui.Streak.Save.Title")
    paid: true
    Green {
        height: 172 * Theme.u
        Picture { name: "line_down"; width: parent.height; anchors.centerIn: parent }
    }
    Column {
        width: parent.width
        Heading { element: view.days; font.pixelSize: Theme.huge * 1.3; anchors.horizontalCenter: parent.horizontalCenter }
        InARow { days: view.days.text; anchors.horizontalCenter: parent.horizontalCenter }
        Label { element: view.worth; width: parent.width; topPadding: Theme.gap; horizontalAlignment: Text.AlignHCenter }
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
