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
        Row {  // the two places where zirn can be
            id: pockets
            width: parent.width
            spacing: Theme.gap
            PocketPicture { picture: "purse"; amount: purse.view.TotalHardCurrency; zirn: true; text: front.text("Ui.Purse.InGame"); width: (pockets.width - pockets.spacing) / 2 }
            PocketPicture { picture: "zirn_pack1"; amount: purse.view.WalletHardCurrency; zirn: true; text: front.text("Ui.Withdrawal.WalletBalance"); width: (pockets.width - pockets.spacing) / 2 }
        }
        Label { visible: purse.view.BonusHardCurrency.text !== "0"; text: front.text("Ui.Purse.Bonus", [purse.view.BonusHardCurrency.text]); soft: true; font.pixelSize: Theme.small * 1.1; width: parent.width; horizontalAlignment: Text.AlignHCenter }
        PushButton { element: purse.view.Deposit; text: front.text("Ui.Purse.Move"); width: parent.width }
    }
    Panel {
        width: parent.width
        Item {  // it is on its way
            width: parent.width
            height: 132 * Theme.u
            Landscape { name: "jetty"; horizon: 0.8; anchors.fill: parent }
            Picture {
                name: "airdrop"
                width: 108 * Theme.u
                x: 18 * Theme.u; y: 10 * Theme.u
                transformOrigin: Item.Top
                SequentialAnimation on rotation {
                    running: purse.visible
                    NumberAnimation { from: -12; to: 8; duration: 1300; easing.type: Easing.InOutSine }
                    NumberAnimation { to: -4; duration: 1300; easing.type: Easing.InOutSine }
                    NumberAnimation { to: 0; duration: 1300; easing.type: Easing.InOutSine }
                }
            }
            Rectangle {
                anchors { right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter }
                width: share.width + 2 * Theme.margin; height: 72 * Theme.u
                radius: Theme.radius
                color: Theme.panel
                Row {
                    id: share
                    spacing: 5 * Theme.u
                    anchors.centerIn: parent
                    Heading { id: points; element: purse.view.AirdropBalance; font.pixelSize: Theme.huge; lineHeight: 0.85 }
                    Heading { text: front.text("Ui.Purse.Points"); font.pixelSize: 20 * Theme.u; anchors.baseline: points.baseline }
                }
            }
        }
        Heading { text: front.text("Ui.Purse.Airdrop") }
        Label { text: front.text("Ui.Purse.Airdrop.Text"); width: parent.width }
        Repeater {  // what brings points
            model: [["zirn", purse.view.DepositAndPurchases, "Ui.Purse.Points.Info"],
                    ["star", purse.view.RankMultiplier, "Ui.Purse.Rank.Info"],
                    ["people", purse.view.FriendsMultiplier, "Ui.Purse.Friends.Info"]]
            Rectangle {
                id: part
                required property var modelData
                required property int index
                width: parent.width
                height: 54 * Theme.u
                radius: Theme.radius * 0.75
                color: Theme.inset
                Picture { id: sign; name: part.modelData[0]; width: 34 * Theme.u; x: Theme.gap; anchors.verticalCenter: parent.verticalCenter }
                Heading {
                    id: gain
                    text: "+" + part.modelData[1].text
                    width: 58 * Theme.u
                    horizontalAlignment: Text.AlignHCenter
                    anchors { left: sign.right; verticalCenter: parent.verticalCenter }
                }
                Label { text: front.text(part.modelData[2]); font.pixelSize: Theme.small * 1.1; anchors { left: gain.right; right: more.left; leftMargin: 4 * Theme.u; verticalCenter: parent.verticalCenter } }
                Heading { id: more; text: part.index === 2 ? "›" : ""; width: part.index === 2 ? 24 * Theme.u : Theme.gap; horizontalAlignment: Text.AlignHCenter; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
                TouchArea { anchors.fill: parent; element: part.index === 2 ? purse.view.GoReferral : null }
            }
        }
    }
    SubView { element: view.details; width: parent.width; height: item ? item.implicitHeight : 0 }
    Flow {  // two beside each other, and the first one in full width where one is left over
        id: ways
        width: parent.width
        spacing: Theme.gap
        Repeater {
            id: links
            model: purse.view.links.children
            SubView {
                required property var model
                required property int index
                element: model.element
                width: links.count % 2 && !index ? ways.width : (ways.width - ways.spacing) / 2 - 0.1
            }
        }
    }
}
