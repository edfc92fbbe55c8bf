import QtQuick
import style

PopUp {
    id: info
    onVisibleChanged: Stage.soon = visible ? "AnimationLootboxOpenView" : ""
    Component.onCompleted: if (visible) Stage.soon = "AnimationLootboxOpenView"
    title: view.name.text
    close: view.close

    Item {
        width: parent.width
        height: 188 * Theme.u
        Picture { name: "rays"; width: 330 * Theme.u; anchors.centerIn: parent; opacity: Theme.dark ? 0.08 : 0.35; visible: view.open.active }
        Parcel { kind: view.kind.value; width: 188 * Theme.u; height: width; anchors.horizontalCenter: parent.horizontalCenter }
        Tag {
            visible: view.owned.active
            text: view.owned.text
            height: 28 * Theme.u
            font.pixelSize: 19 * Theme.u
            anchors { right: parent.right; top: parent.top }
            color: Theme.poppy
        }
    }
    Label { element: view.description; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    Row {  // how many parcels to buy at once
        visible: view.count.active
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.gap
        PushButton { element: view.fewer; look: "plain"; text: "−"; width: Theme.touch }
        Heading { text: view.count.text; width: 44 * Theme.u; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 30 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        PushButton { element: view.more; look: "plain"; text: "+"; width: Theme.touch }
        PushButton { element: view.most; look: "plain"; text: front.text("Ui.Lootbox.Most") }
    }
    PushButton { element: view.open; look: "free"; text: front.text("Ui.Button.OpenLootbox"); width: parent.width; height: 64 * Theme.u }
    PushButton { element: view.buy; picture: "zirn"; note: view.stock.text; width: parent.width; height: 64 * Theme.u }
    Rectangle {
        visible: view.timeLeft.active
        width: parent.width
        height: Theme.touch
        radius: Theme.radius
        color: Theme.inset
        Row {
            anchors.centerIn: parent
            spacing: Theme.gap
            Label { text: front.text("Ui.Lootbox.Next"); soft: true; anchors.verticalCenter: parent.verticalCenter }
            Heading { text: view.timeLeft.text; anchors.verticalCenter: parent.verticalCenter }
        }
    }

    component Odds: Rectangle {  // one kind of reward, with its amount or its chance
        id: odds
        property string picture: ""
        property string what: ""
        property string value: ""
        property int inRow: 3
        width: (small.width - (inRow - 1) * small.spacing) / inRow - 0.01
        height: 38 * Theme.u
        radius: 8 * Theme.u
        color: Theme.inset
        Picture { id: sign; name: parent.picture; visible: name !== ""; width: visible ? 20 * Theme.u : 0; anchors { left: parent.left; leftMargin: 5 * Theme.u; verticalCenter: parent.verticalCenter } }
        Column {
            anchors { left: sign.right; right: parent.right; leftMargin: 4 * Theme.u; rightMargin: 4 * Theme.u; verticalCenter: parent.verticalCenter }
            Heading { text: odds.value; color: Theme.on(odds.color); width: parent.width; font.pixelSize: 15 * Theme.u }
            Label { text: odds.what; color: Theme.on(odds.color); opacity: 0.8; width: parent.width; font.pixelSize: Math.max(10, 11 * Theme.u); maximumLineCount: 1 }
        }
    }
    Flow {
        id: small
        width: parent.width
        spacing: Theme.gap * 0.6
        Odds { picture: "notes"; what: front.text("Ui.Lootbox.Notes"); value: view.science.text }
        Odds { picture: "person"; what: front.text("Ui.Lootbox.Cards"); value: view.cards.text }
        Odds { picture: "zirn"; what: front.text("Ui.Lootbox.Zirn"); value: view.zirn.text }
        Repeater {  // the cards, by how rare they are, and postcards
            model: info.view.rewards.children
            Odds {
                required property var model
                readonly property var of: model.element.of
                color: of.rarity.value < 0 ? Theme.wool : ["#b9d3a2", "#a9d3df", "#c6b2d3"][of.rarity.value]
                inRow: 2
                what: of.name.text + " · " + front.text(of.sure.on ? "Ui.Lootbox.Sure" : "Ui.Lootbox.Maybe")
                value: of.value.text
            }
        }
        Odds { visible: view.jackpot.active; inRow: 2; picture: "jackpot"; what: front.text("Ui.Lootbox.Jackpot"); value: view.jackpot.text }
    }
}
