// A handbill: what there is, what is in it, and what it costs. Who leaves one that is shown only once is asked again.
import QtQuick
import style

PopUp {
    id: bill
    readonly property var offer: view.offer.of
    readonly property var alert: view.alert.of
    readonly property bool alone: parts.count === 1
    readonly property bool drawn: alone && !!parts.itemAt(0) && parts.itemAt(0).picture === offer.open.picture  // by the large drawing
    title: offer.open.text
    close: view.close

    Showpiece {
        picture: bill.offer.open.picture
        color: Theme.sheet(view.offer.color)
        Rectangle {  // how long it still hangs here
            visible: bill.offer.timeLeft.active
            width: left.width + Theme.margin; height: 28 * Theme.u; radius: height / 2
            anchors { left: parent.left; bottom: parent.bottom; margins: Theme.gap }
            color: Theme.ink
            Row {
                id: left
                spacing: 4 * Theme.u
                anchors.centerIn: parent
                Picture { name: "clock"; width: 18 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                Heading { text: bill.offer.timeLeft.text; color: Theme.paper; font.pixelSize: 17 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            }
        }
        Rectangle {
            visible: bill.offer.discount.active
            width: off.implicitWidth + Theme.margin; height: 28 * Theme.u; radius: height / 2
            anchors { right: parent.right; bottom: parent.bottom; margins: Theme.gap }
            color: Theme.butter
            Heading { id: off; text: bill.offer.discount.text; color: Theme.ink; font.pixelSize: 17 * Theme.u; anchors.centerIn: parent }
        }
    }
    Label { text: view.description.text; width: parent.width; wrapMode: Text.Wrap; horizontalAlignment: Text.AlignHCenter }
    Row {
        visible: !view.alert.active && !bill.drawn
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        Repeater {
            id: parts
            model: bill.offer.items.children
            Prize {
                required property var model
                readonly property var item: model.element.of
                width: (bill.alone ? 108 : 86) * Theme.u
                picture: item.icon.picture
                amount: item.amount.text
                name: item.name.text
            }
        }
    }
    Repeater {
        model: bill.drawn ? bill.offer.items.children : null
        Heading {
            required property var model
            readonly property var item: model.element.of
            visible: !bill.view.alert.active
            text: item.name.text + " · " + item.amount.text
            color: Theme.glass
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Column {
        visible: !view.alert.active
        width: parent.width
        spacing: Theme.gap / 2
        PushButton { element: view.buy; text: bill.offer.price.text; width: parent.width }
        Label { text: bill.offer.before.text; visible: bill.offer.before.active; font.strikeout: true; soft: true; anchors.horizontalCenter: parent.horizontalCenter }
        Label { text: front.text("Ui.Offer.Points", [bill.offer.points.text]); soft: true; font.pixelSize: Theme.small; anchors.horizontalCenter: parent.horizontalCenter }
    }
    Column {
        visible: view.alert.active
        width: parent.width
        spacing: Theme.gap
        Heading { text: front.text("Ui.Offer.Alert"); width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 20 * Theme.u }
        PushButton { element: bill.alert.stay; text: front.text("Ui.Offer.Stay"); width: parent.width }
        PushButton { element: bill.alert.leave; text: front.text("Ui.Offer.Leave"); look: "plain"; width: parent.width }
    }
}
