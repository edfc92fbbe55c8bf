import QtQuick
import style

View {
    id: home
    anchors.fill: parent

    Row {
        anchors { top: parent.top; topMargin: Theme.margin * 0.75; horizontalCenter: parent.horizontalCenter }
        spacing: Theme.gap
        Picture { name: "coin"; width: 34 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Heading { element: view.coins; font.pixelSize: 34 * Theme.u; color: Theme.ink }
        Heading { text: view.incomePerSecond.text ? "+" + view.incomePerSecond.text + "/s" : ""; color: Theme.soft; anchors.bottom: parent.bottom }
    }

    Item {
        width: Theme.column
        height: Theme.buyRow
        anchors { bottom: parent.bottom; bottomMargin: Theme.tabs; horizontalCenter: parent.horizontalCenter }
        Part { element: view.fastBuy; width: 190 * Theme.u; height: Theme.touch + 8 * Theme.u; anchors.centerIn: parent }
        PushButton {
            element: view.unitShop
            look: "plain"
            width: Theme.touch * 1.15
            anchors { right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter }
        }
        Picture {
            id: bin
            element: view.trashBin
            name: "bin"
            width: Theme.touch
            height: width
            anchors { left: parent.left; leftMargin: Theme.margin; verticalCenter: parent.verticalCenter }
            TouchArea { anchors.fill: parent; element: view.trashBin }
        }
    }
}
