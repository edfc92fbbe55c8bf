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
            Repeater {
                model: [["purse", purse.view.TotalHardCurrency, "Ui.Purse.InGame"], ["zirn_pack1", purse.view.WalletHardCurrency, "Ui.Withdrawal.WalletBalance"]]
                Rectangle {
                    id: pocket
                    required property var modelData
                    width: (pockets.width - pockets.spacing) / 2
                    height: 132 * Theme.u
                    radius: Theme.radius * 0.75
                    color: Theme.inset
                    Column {
                        anchors.centerIn: parent
                        width: parent.width - Theme.gap
                        Picture { name: pocket.modelData[0]; width: 64 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
                        Row {
                            spacing: 4 * Theme.u
                            anchors.horizontalCenter: parent.horizontalCenter
                            Heading { element: pocket.modelData[1]; font.pixelSize: 30 * Theme.u; width: Math.min(implicitWidth, pocket.width - 46 * Theme.u) }
                            Picture { name: "zirn"; width: 22 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                        }
                        Label { text: front.text(pocket.modelData[2]); soft: true; font.pixelSize: Theme.small * 1.1; width: parent.width; horizontalAlignment: Text.AlignHCenter }
                    }
                }
            }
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
                width: Math.max(share.width, gain.implicitWidth) + 2 * Theme.margin; height: 84 * Theme.u
                radius: Theme.radius
                color: Theme.panel
                Column {
                    anchors.centerIn: parent
                    Row {
                        id: share
                        spacing: 5 * Theme.u
                        anchors.horizontalCenter: parent.horizontalCenter
                        Heading { id: points; element: purse.view.AirdropBalance; font.pixelSize: Theme.huge; lineHeight: 0.85 }
                        Heading { text: front.text("Ui.Purse.Points"); font.pixelSize: 18 * Theme.u; anchors.baseline: points.baseline }
                    }
                    Label { id: gain; text: "+" + purse.view.TotalMultiplier.text + " " + front.text("Ui.Purse.Total"); soft: true; font.pixelSize: Theme.small * 1.1; anchors.horizontalCenter: parent.horizontalCenter }
                }
            }
        }
        Heading { text: front.text("Ui.Purse.Airdrop") }
        Label { text: front.text(points.text === "0" ? "Ui.Purse.Airdrop.None" : "Ui.Purse.Airdrop.Text"); soft: true; width: parent.width }
        Row {
            width: parent.width
            spacing: Theme.gap
            Repeater {
                model: [[purse.view.DepositAndPurchases, purse.view.DepositInfo, "Ui.Purse.Points", "zirn"],
                        [purse.view.RankMultiplier, purse.view.RankInfo, "Ui.Purse.Rank", "star"],
                        [purse.view.FriendsMultiplier, purse.view.FriendsInfo, "Ui.Purse.Friends", "people"]]
                Rectangle {
                    id: part
                    required property var modelData
                    width: (parent.width - 2 * Theme.gap) / 3
                    height: 92 * Theme.u
                    radius: Theme.radius * 0.75
                    color: Theme.inset
                    Column {
                        anchors.centerIn: parent
                        width: parent.width - Theme.gap
                        Picture { name: part.modelData[3]; width: 30 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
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
