import QtQuick
import style

PopUp {
    id: friends
    title: front.text("Ui.Friends.Title")
    close: view.close
    Row {
        width: parent.width
        Tab { element: friends.view.TransactionsListToggle; text: front.text("Ui.Friends.Brought"); width: parent.width / 2 }
        Tab { element: friends.view.ReferralsListToggle; text: front.text("Ui.Friends.Names"); width: parent.width / 2 }
    }
    Label { visible: view.nobody.active; text: front.text("Ui.Friends.Nobody"); soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    RowList { element: view.transactions; visible: view.transactions.active; scrolls: true; height: Math.min(implicitHeight, 300 * Theme.u) }
    RowList { element: view.referrals; visible: view.referrals.active; scrolls: true; height: Math.min(implicitHeight, 300 * Theme.u) }
}
