import QtQuick
import style

View {
    id: settings
    readonly property var main: view.mainContainer.of
    readonly property var reminders: view.notificationTab.of
    implicitHeight: view.mainContainer.active ? all.implicitHeight : kinds.implicitHeight
    Column {
        id: all
        visible: view.mainContainer.active
        width: parent.width
        spacing: Theme.gap
        RowList { element: settings.main.switchers }
        PushButton { element: settings.main.openNotificationButton; text: front.text("Ui.Career.Notifications"); picture: "bell"; look: "plain"; width: parent.width }
        PushButton { element: settings.main.languageChangeButton; note: front.text("Ui.LanguageSelection.Title"); look: "plain"; width: parent.width }
    }
    Column {
        id: kinds
        visible: view.notificationTab.active
        width: parent.width
        spacing: Theme.gap
        Heading { text: front.text("Ui.Career.Notifications"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
        RowList { element: settings.reminders.notifications; spacing: Theme.gap / 4 }
        PushButton { element: settings.reminders.closeNotification; text: front.text("Ui.Button.Ok"); width: parent.width }
    }
}
