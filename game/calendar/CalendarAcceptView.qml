// What is behind today's door, and the way to have more of it.
import QtQuick
import style

View {
    id: door
    Rectangle { anchors.fill: parent; radius: Theme.radius; color: Theme.veil }
    TouchArea { anchors.fill: parent; element: door.view.close }
    TouchArea { anchors.fill: sheet; element: door.element }  // beside it, a tap leaves
    Panel {
        id: sheet
        width: parent.width - 2 * Theme.margin
        anchors.centerIn: parent
        Heading { text: front.text("Ui.Calendar.Behind"); anchors.horizontalCenter: parent.horizontalCenter }
        Row {
            spacing: Theme.gap
            anchors.horizontalCenter: parent.horizontalCenter
            Repeater {
                model: door.view.rewards.children
                Prize { required property var model; width: 76 * Theme.u; picture: model.element.of.picture.picture; amount: model.element.of.amount.text }
            }
        }
        Item { width: 1; height: Theme.gap }
        PushButton { element: door.view.adsButton; note: picture ? front.text("Ui.Calendar.Film") : ""; width: parent.width; height: Theme.touch + 12 * Theme.u }
        PushButton { element: door.view.claimButton; text: front.text("Ui.Calendar.Take"); look: "free"; width: parent.width }
    }
}
