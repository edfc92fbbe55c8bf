// A note on the board: its drawing, its name, what it costs.
import QtQuick
import style

View {
    id: note
    implicitHeight: 92 * Theme.u
    Panel { anchors.fill: parent }
    Rectangle {
        id: drawing
        x: Theme.gap; y: Theme.gap
        width: height; height: parent.height - 2 * Theme.gap
        radius: Theme.radius * 0.7
        color: Theme.dark ? "#2c4a63" : Theme.sky
        Picture { element: view.open; anchors { fill: parent; margins: 4 * Theme.u } }
    }
    Column {
        anchors { left: drawing.right; leftMargin: Theme.gap; right: price.left; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        Heading { text: view.open.text; width: parent.width; font.pixelSize: 20 * Theme.u; wrapMode: Text.Wrap; maximumLineCount: 2 }
        Label { visible: view.timeLeft.active; text: front.text("Ui.Offer.TimeLeft") + " " + view.timeLeft.text; soft: true; font.pixelSize: Theme.small; width: parent.width }
        Label { visible: view.discount.active; text: view.discount.text; color: Theme.poppy; font.pixelSize: Theme.small; width: parent.width }
    }
    Rectangle {
        id: price
        width: amount.implicitWidth + Theme.margin; height: 40 * Theme.u
        radius: Theme.radius
        anchors { right: parent.right; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        color: Theme.butter
        Heading { id: amount; text: view.price.text; color: Theme.ink; font.pixelSize: 18 * Theme.u; anchors.centerIn: parent }
    }
    Rectangle { x: (parent.width - width) / 2; y: -5 * Theme.u; width: 13 * Theme.u; height: width; radius: width / 2; color: Theme.poppy }  // its pin
    TouchArea { anchors.fill: parent; element: view.open }
}
