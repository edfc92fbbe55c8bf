import QtQuick
import style

View {
    width: parent ? parent.width : implicitWidth
    implicitHeight: 76 * Theme.u

    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: Theme.inset }
    Rectangle {  // who can be had for nothing stands in the light
        visible: view.freeText.active
        anchors { fill: unit; margins: -4 * Theme.u }
        radius: width / 2
        color: view.itemSprite.color ?? "transparent"
    }
    Picture {
        id: unit
        element: view.itemSprite
        unknown: view.lockImage.active  // its shape says that there is something to come
        width: 58 * Theme.u
        anchors { left: parent.left; leftMargin: Theme.gap; verticalCenter: parent.verticalCenter }
    }
    SubView { element: view.unitLevel; height: 20 * Theme.u; anchors { right: unit.right; bottom: unit.bottom } }
    Column {
        anchors { left: unit.right; leftMargin: Theme.gap; right: buy.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        Heading { width: parent.width; text: view.name.text; font.pixelSize: 20 * Theme.u; color: view.lockImage.active ? Theme.soft : Theme.text }
        Label {
            width: parent.width
            text: front.text("Ui.Shop.Earnings") + " " + view.income.text + front.text("Ui.Shop.EarningsPerSec")
            soft: true
            font.pixelSize: Theme.small
            wrapMode: Text.NoWrap
        }
    }
    PushButton {
        id: buy
        visible: !view.lockImage.active
        element: view.buyButton
        look: view.freeText.active ? "free" : "main"
        text: view.freeText.active ? view.freeText.text.toUpperCase() : view.buyButton.text
        width: 104 * Theme.u
        height: 48 * Theme.u
        anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        Badge { element: view.notification; anchors { right: parent.right; top: parent.top; margins: -5 * Theme.u } }
        Badge { element: view.discount; color: Theme.glass; anchors { left: parent.left; top: parent.top; margins: -6 * Theme.u } }
    }
    Picture {
        element: view.lockImage
        name: "lock"
        width: 34 * Theme.u
        anchors { right: parent.right; rightMargin: 42 * Theme.u; verticalCenter: parent.verticalCenter }
    }
}
