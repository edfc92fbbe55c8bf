import QtQuick
import style

PopUp {
    id: deposit
    title: front.text("Ui.Deposit.Title")
    close: view.backButton
    Row {
        id: pockets
        width: parent.width
        spacing: Theme.gap
        readonly property real each: (width - arrow.width - 2 * spacing) / 2
        PocketPicture { picture: "zirn_pack1"; amount: deposit.view.totalBalance; text: front.text("Ui.Deposit.Have"); width: pockets.each }
        Heading { id: arrow; text: "→"; anchors.verticalCenter: parent.verticalCenter }
        PocketPicture { picture: "zirn"; amount: deposit.view.hardBalance; text: front.text("Ui.Deposit.Get"); width: pockets.each }
    }
    Label { element: deposit.view.about; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    SubView { element: view.amount; width: parent.width; height: item ? item.implicitHeight : 0 }
    PushButton { element: view.okButton; text: front.text("Ui.Deposit.Go"); width: parent.width }
}
