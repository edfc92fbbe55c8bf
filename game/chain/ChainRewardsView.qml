// One gift on the washing line, with its peg.
import QtQuick
import style

View {
    id: stage
    readonly property bool waits: view.locked.on && !view.done.on
    Rectangle {  // the peg
        x: 15 * Theme.u; y: (parent.height - height) / 2
        width: 15 * Theme.u; height: 30 * Theme.u
        radius: 4 * Theme.u
        color: stage.view.done.on ? Theme.soft : Theme.poppy
    }
    Rectangle {
        anchors { fill: parent; leftMargin: 42 * Theme.u }
        radius: Theme.radius
        color: stage.waits || stage.view.done.on ? Theme.inset : Theme.dark ? "#2c4a63" : Theme.sky
        Row {
            id: prizes
            x: Theme.gap
            height: parent.height
            spacing: Theme.gap
            opacity: stage.view.done.on ? 0.35 : stage.waits ? 0.6 : 1
            Repeater {
                model: stage.view.prizes.children
                Item {
                    required property var model
                    width: 48 * Theme.u; height: prizes.height
                    Picture { name: model.element.of.picture.picture; width: 40 * Theme.u; x: 4 * Theme.u; y: 6 * Theme.u }
                    Heading { text: model.element.of.amount.text; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 15 * Theme.u; y: 48 * Theme.u }
                }
            }
        }
        component Take: PushButton {
            width: 104 * Theme.u; height: 46 * Theme.u
            anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        }
        Take { element: stage.view.freeButton; text: front.text("Ui.Chain.Free"); look: "free"; visible: element.active && !stage.waits }
        Take { element: stage.view.bonusButton; visible: element.active && !stage.waits }
        Picture { id: lock; visible: stage.waits; name: "lock"; width: 34 * Theme.u; anchors { right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter } }
        Label {  // shows the price before the player taps
            visible: stage.waits && stage.view.bonusButton.active
            text: stage.view.bonusButton.text
            soft: true
            font.pixelSize: Theme.small
            anchors { right: lock.left; rightMargin: 4 * Theme.u; verticalCenter: parent.verticalCenter }
        }
        Label { visible: stage.view.done.on; text: front.text("Ui.Chain.Done"); soft: true; anchors { right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter } }
    }
}
