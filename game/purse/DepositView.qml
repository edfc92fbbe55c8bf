import QtQuick
import style

PopUp {
    id: deposit
    title: front.text("Ui.Deposit.Title")
    close: view.backButton
    picture: "purse"
    Row {
        width: parent.width
        spacing: Theme.gap
        Repeater {
            model: [[deposit.view.totalBalance, "USDT"], [deposit.view.hardBalance, front.text("Ui.Deposit.Get")]]
            Rectangle {
                required property var modelData
                width: (parent.width - Theme.gap) / 2
                height: 62 * Theme.u
                radius: Theme.radius * 0.75
                color: Theme.inset
                Column {
                    anchors { verticalCenter: parent.verticalCenter; left: parent.left; right: parent.right; margins: Theme.gap }
                    Heading { element: modelData[0]; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                    Label { text: modelData[1]; soft: true; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                }
            }
        }
    }
    SubView { element: view.amount; width: parent.width; height: item ? item.implicitHeight : 0 }
    PushButton { element: view.okButton; text: front.text("Ui.Deposit.Go"); width: parent.width }
}
