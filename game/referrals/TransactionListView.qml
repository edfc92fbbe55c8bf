import QtQuick
import style

PopUp {
    id: friends
    title: front.text("Ui.Friends.Title")
    close: view.close
    Column {  // the tabs stick out behind the sheet
        width: parent.width
        Row {
            width: parent.width
            Tab { element: friends.view.TransactionsListToggle; text: front.text("Ui.Friends.Brought"); width: parent.width / 2 }
            Tab { element: friends.view.ReferralsListToggle; text: front.text("Ui.Friends.Names"); width: parent.width / 2 }
        }
        Panel {
            width: parent.width
            padding: Theme.gap
            Picture { visible: friends.view.nobody.active; name: "unit28"; width: 130 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
            Label { visible: friends.view.nobody.active; text: front.text("Ui.Friends.Nobody"); soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter }
            RowList { element: friends.view.transactions; visible: friends.view.transactions.active; scrolls: true; height: Math.min(implicitHeight, 300 * Theme.u) }
            RowList { element: friends.view.referrals; visible: friends.view.referrals.active; scrolls: true; height: Math.min(implicitHeight, 300 * Theme.u) }
        }
    }
}
