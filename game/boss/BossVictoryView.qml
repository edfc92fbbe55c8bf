import QtQuick
import style

PopUp {
    title: front.text("Ui.BossVictory.Title")
    Item {
        width: parent.width
        height: 130 * Theme.u
        Picture { name: "rays"; width: 300 * Theme.u; anchors.centerIn: parent; opacity: 0.25 }
        Picture {  // on its way out
            element: view.boss
            width: 120 * Theme.u
            rotation: -12
            opacity: 0.85
            anchors.centerIn: parent
        }
    }
    Label { element: view.words; width: parent.width; horizontalAlignment: Text.AlignHCenter; soft: true }
    component Gain: Item {
        property string name
        default property alias content: what.data
        width: parent.width
        height: 40 * Theme.u
        Label { text: parent.name; anchors { left: parent.left; verticalCenter: parent.verticalCenter } }
        Row { id: what; spacing: Theme.gap; anchors { right: parent.right; verticalCenter: parent.verticalCenter } }
    }
    Gain {
        name: front.text("Ui.BossVictory.Reward")
        Picture { name: "coin"; width: 34 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Heading { element: view.softReward; font.pixelSize: 32 * Theme.u }
    }
    Gain {
        name: front.text("Ui.BossVictory.Multiplier")
        Heading { element: view.softMultiplier; font.pixelSize: 32 * Theme.u; color: Theme.glass }
    }
    PushButton { element: view.claimButton; text: front.text("Ui.BossVictory.Claim"); width: parent.width }
}
