import QtQuick
import style

Page {
    id: purse
    title: front.text("Ui.Purse.Title")
    above: Theme.balances
    below: Theme.tabs

    HarbourOffice { clerk: "card2" }
    Panel {
        width: parent.width
        Row {
            width: parent.width
            spacing: Theme.margin
            Picture { name: "purse"; width: 72 * Theme.u }
            Column {
                width: parent.width - 72 * Theme.u - parent.spacing
                anchors.verticalCenter: parent.verticalCenter
                Row {
                    spacing: Theme.gap
                    Heading { element: purse.view.TotalHardCurrency; font.pixelSize: Theme.huge }
                    Picture { name: "zirn"; width: 32 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                }
                Label { text: front.text("Ui.Purse.InGame"); soft: true }
                Label { visible: purse.view.BonusHardCurrency.text !== "0"; text: front.text("Ui.Purse.Bonus", [purse.view.BonusHardCurrency.text]); soft: true; width: parent.width }
            }
        }
        ListRow {
            picture: "tag"
            title: front.text("Ui.Withdrawal.WalletBalance")
            Heading { element: purse.view.WalletHardCurrency }
        }
        PushButton { element: purse.view.Deposit; text: front.text("Ui.Purse.Move"); width: parent.width }
    }
    Panel {
        width: parent.width
        Heading { text: front.text("Ui.Purse.Airdrop") }
        Label { text: front.text("Ui.Purse.Airdrop.Text"); soft: true; width: parent.width }
        Row {
            spacing: Theme.gap
            Heading { element: purse.view.AirdropBalance; font.pixelSize: Theme.huge }
            Label { text: "+" + purse.view.TotalMultiplier.text + " " + front.text("Ui.Purse.Total"); anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            width: parent.width
            spacing: Theme.gap
            Repeater {
                model: [[purse.view.DepositAndPurchases, purse.view.DepositInfo, "Ui.Purse.Points"],
                        [purse.view.RankMultiplier, purse.view.RankInfo, "Ui.Purse.Rank"],
                        [purse.view.FriendsMultiplier, purse.view.FriendsInfo, "Ui.Purse.Friends"]]
                Rectangle {
                    id: part
                    required property var modelData
                    width: (parent.width - 2 * Theme.gap) / 3
                    height: 62 * Theme.u
                    radius: Theme.radius * 0.75
                    color: Theme.inset
                    Column {
                        anchors.centerIn: parent
                        width: parent.width - Theme.gap
                        Heading { element: part.modelData[0]; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                        Label { text: front.text(part.modelData[2]) + " ?"; soft: true; font.pixelSize: Theme.small; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                    }
                    TouchArea { anchors.fill: parent; element: part.modelData[1] }
                }
            }
        }
        Label { element: purse.view.info; width: parent.width }
        PushButton { element: purse.view.GoReferral; visible: purse.view.GoReferral.active; text: front.text("Ui.Purse.Invite"); width: parent.width }
    }
    SubView { element: view.details; width: parent.width; height: item ? item.implicitHeight : 0 }
    Flow {
        width: parent.width
        spacing: Theme.gap
        Repeater {
            model: purse.view.links.children
            SubView { required property var model; element: model.element }
        }
    }
}
