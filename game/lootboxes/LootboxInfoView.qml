import QtQuick
import style

PopUp {
    id: info
    onVisibleChanged: Stage.soon = visible ? "AnimationLootboxOpenView" : ""
    Component.onCompleted: if (visible) Stage.soon = "AnimationLootboxOpenView"
    title: view.name.text
    close: view.close

    component Fact: Column {
        property string picture: ""
        property string what: ""
        property string range: ""
        width: (parent.width - 2 * Theme.gap) / 3
        Picture { name: parent.picture; width: 34 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Heading { text: parent.range; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 22 * Theme.u }
        Label { text: parent.what; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
    }

    Item {
        width: parent.width
        height: 132 * Theme.u
        Picture { name: "rays"; width: 250 * Theme.u; anchors.centerIn: parent; opacity: Theme.dark ? 0.08 : 0.35; visible: view.open.active }
        Parcel { kind: view.kind.value; width: 132 * Theme.u; height: width; anchors.horizontalCenter: parent.horizontalCenter }
        Rectangle {
            visible: view.owned.active
            width: owned.implicitWidth + 18 * Theme.u; height: 24 * Theme.u; radius: height / 2
            anchors { right: parent.right; top: parent.top }
            color: Theme.poppy
            Heading { id: owned; text: view.owned.text; color: Theme.paper; font.pixelSize: 16 * Theme.u; anchors.centerIn: parent }
        }
    }
    Label { element: view.description; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    Row {
        width: parent.width
        spacing: Theme.gap
        Fact { picture: "notes"; what: front.text("Ui.Lootbox.Notes"); range: view.science.text }
        Fact { picture: "person"; what: front.text("Ui.Lootbox.Cards"); range: view.cards.text }
        Fact { picture: "zirn"; what: front.text("Ui.Lootbox.Zirn"); range: view.zirn.text }
    }
    Flow {  // the cards, by how rare they are, and postcards
        id: rewards
        width: parent.width
        spacing: Theme.gap * 0.75
        Repeater {
            id: rows
            model: info.view.rewards.children
            Rectangle {
                id: reward
                required property var model
                required property int index
                readonly property var of: model.element.of
                readonly property bool alone: index % 2 === 0 && index === rows.count - 1
                width: alone ? rewards.width : (rewards.width - rewards.spacing) / 2
                height: 40 * Theme.u
                radius: Theme.radius * 0.6
                color: of.rarity.value < 0 ? Theme.wool : ["#b9d3a2", "#a9d3df", "#c6b2d3"][of.rarity.value]
                Column {
                    anchors { left: parent.left; right: value.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
                    Label { text: reward.of.name.text; color: Theme.ink; width: parent.width; font.pixelSize: Theme.small; maximumLineCount: 1 }
                    Label { text: front.text(reward.of.sure.on ? "Ui.Lootbox.Sure" : "Ui.Lootbox.Maybe"); color: Theme.ink; opacity: 0.7; width: parent.width; font.pixelSize: 10 * Theme.u; maximumLineCount: 1 }
                }
                Heading { id: value; text: reward.of.value.text; color: Theme.ink; font.pixelSize: 20 * Theme.u; anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter } }
            }
        }
    }

    Row {
        visible: view.jackpot.active
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.gap
        Picture { name: "jackpot"; width: 26 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Label { text: front.text("Ui.Lootbox.Jackpot"); soft: true; anchors.verticalCenter: parent.verticalCenter }
        Heading { text: view.jackpot.text; font.pixelSize: 20 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
    }

    Row {  // how many at once
        visible: view.count.active
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.gap
        PushButton { element: view.fewer; look: "plain"; text: "−"; width: Theme.touch }
        Heading { text: view.count.text; width: 44 * Theme.u; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 30 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        PushButton { element: view.more; look: "plain"; text: "+"; width: Theme.touch }
        PushButton { element: view.most; look: "plain"; text: front.text("Ui.Lootbox.Most") }
    }
    PushButton { element: view.open; look: "free"; text: front.text("Ui.Button.OpenLootbox"); width: parent.width }
    PushButton { element: view.buy; picture: "zirn"; note: view.stock.text; width: parent.width; height: implicitHeight + 6 * Theme.u }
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
}
