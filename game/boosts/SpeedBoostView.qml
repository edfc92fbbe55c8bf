// How long the wind still blows, and what makes it blow for longer.
import QtQuick
import style

Page {
    id: screen
    title: front.text("Ui.SpeedBoost.Title")
    close: view.close
    above: Theme.balances
    readonly property bool blows: view.timeLeft.value > 0
    readonly property var helpers: view.helpers.of

    Panel {
        width: parent.width
        color: Theme.dark ? Theme.panel : Theme.sky
        Row {
            width: parent.width
            spacing: Theme.margin
            Picture { id: sock; name: screen.blows ? "wind" : "calm"; width: Math.max(108 * Theme.u, Math.min(168 * Theme.u, screen.height - 636 * Theme.u)) }  // as large as the screen has room for
            Column {
                width: parent.width - sock.width - parent.spacing
                anchors.verticalCenter: parent.verticalCenter
                Heading { element: view.timer; width: parent.width; font.pixelSize: Theme.huge * 1.2; color: screen.blows ? Theme.text : Theme.soft }
                Label { text: front.text(!view.zirnButton.interactable ? "Ui.SpeedBoost.Full" : screen.blows ? "Ui.SpeedBoost.Blows" : "Ui.SpeedBoost.Calm"); width: parent.width }
            }
        }
        Bar { element: view.timeLeft; width: parent.width; fill: Theme.poppy }
    }

    component Way: Item {
        id: way
        property var on
        property string picture: ""
        property string note: ""
        property string look: "main"
        property string until: ""  // what comes when it has rested
        readonly property bool rests: on.of.rests.active
        visible: on.active
        width: parent.width
        height: Theme.touch + 14 * Theme.u
        PushButton {
            anchors.fill: parent
            element: way.on.of.button
            look: way.look
            picture: way.rests ? "clock" : way.picture
            text: way.rests ? way.on.of.rests.text : element.text
            note: way.rests ? way.until : way.note
        }
    }
    Column {
        width: parent.width
        spacing: Theme.gap
        Way { on: view.free; picture: "wind"; look: "free"; note: front.text("Ui.SpeedBoost.Free"); until: front.text("Ui.SpeedBoost.FreeAgain") }
        Way { on: view.film; picture: "video"; note: front.text("Ui.SpeedBoost.Film"); until: front.text("Ui.SpeedBoost.FilmAgain") }
        Way { on: view.offer; picture: "video"; note: front.text("Ui.SpeedBoost.Offer"); until: front.text("Ui.SpeedBoost.FreeAgain") }
        PushButton { element: view.zirnButton; picture: "zirn"; note: front.text("Ui.SpeedBoost.Zirn", [view.price.text]); width: parent.width; height: Theme.touch + 14 * Theme.u }
    }

    Panel {
        visible: view.helpers.active || view.forGood.active
        width: parent.width
        Row {
            width: parent.width
            spacing: Theme.gap
            Item {
                id: pair
                width: 78 * Theme.u; height: 60 * Theme.u
                Picture { name: "unit1"; width: 48 * Theme.u; y: 8 * Theme.u; rotation: -8 }
                Picture { name: "unit1"; width: 48 * Theme.u; x: 28 * Theme.u; y: 8 * Theme.u; rotation: 8 }
            }
            Column {
                width: parent.width - pair.width - parent.spacing
                anchors.verticalCenter: parent.verticalCenter
                Heading { text: front.text("Ui.AutoMerge.Title"); width: parent.width }
                Label { text: front.text(view.helpers.active ? "Ui.AutoMerge.Text" : "Ui.AutoMerge.TextForGood"); width: parent.width; font.pixelSize: Theme.small; soft: true }
            }
        }
        Bar { visible: screen.helpers.mergeTimer.active; element: screen.helpers.mergeLeft; text: screen.helpers.mergeTimer.text; width: parent.width }
        PushButton {
            element: screen.helpers.mergeButton
            visible: view.helpers.active && !screen.helpers.mergeTimer.active
            picture: "zirn"
            text: screen.helpers.mergePrice.text
            width: parent.width
        }
        PushButton { element: view.forGood; look: "plain"; text: front.text("Ui.AutoMerge.ForGood"); width: parent.width }
    }
}
