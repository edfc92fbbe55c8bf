import QtQuick
import style

PopUp {
    id: career
    readonly property var own: view.statsTab.of
    readonly property var main: view.settingsTab.of.mainContainer
    readonly property var reminders: view.settingsTab.of.notificationTab
    title: front.text("Ui.Career.Title")
    close: view.close
    above: Theme.balances

    Row {
        width: parent.width
        clip: true
        Tab { element: view.stats; text: front.text("Ui.Career.Stats"); width: parent.width / 3 }
        Tab { element: view.helps; text: front.text("Ui.ActiveBonuses.Title"); width: parent.width / 3 }
        Tab { element: view.settings; text: front.text("Ui.Career.Settings"); width: parent.width / 3 }
    }

    Column {
        visible: view.statsTab.active
        width: parent.width
        spacing: Theme.gap
        Picture { element: career.own.maxUnitImage; width: 130 * Theme.u; height: width; anchors.horizontalCenter: parent.horizontalCenter }
        Heading { element: career.own.maxUnitName; anchors.horizontalCenter: parent.horizontalCenter }
        Label { element: career.own.maxUnitLevelText; soft: true; anchors.horizontalCenter: parent.horizontalCenter }
        Bar { element: career.own.sliderLevel; text: career.own.playerLevel.text; fill: Theme.butter; width: parent.width }
        ListRow { picture: career.own.locationIcon.picture; title: career.own.locationText.text }
        ListRow { picture: "coin"; title: career.own.earningPerSec.text; note: front.text("Ui.Career.EarningPerSec") }
        ListRow { picture: "coin"; title: career.own.totalEarning.text; note: front.text("Ui.Career.TotalEarning") }
    }
    Column {
        visible: view.helpsTab.active
        width: parent.width
        spacing: Theme.gap
        RowList { element: view.helpsTab.of.bonuses }
    }
    Column {
        visible: view.settingsTab.active && career.main.active
        width: parent.width
        spacing: Theme.gap
        RowList { element: career.main.of.switchers }
        PushButton { element: career.main.of.openNotificationButton; text: front.text("Ui.Career.Notifications"); picture: "bell"; look: "plain"; width: parent.width }
        PushButton { element: career.main.of.languageChangeButton; note: front.text("Ui.LanguageSelection.Title"); look: "plain"; width: parent.width }
    }
    Column {
        visible: view.settingsTab.active && career.reminders.active
        width: parent.width
        spacing: Theme.gap
        RowList { element: career.reminders.of.notifications }
        PushButton { element: career.reminders.of.closeNotification; text: front.text("Ui.Button.Ok"); width: parent.width }
    }
}
