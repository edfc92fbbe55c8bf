import QtQuick
import style

Celebration {
    id: screen
    // The lowest button takes what costs nothing, as players press it without reading.
    close: view.freeByOfferButton.active ? view.freeByOfferButton : view.freeButton
    goOn: view.freeButton.text
    look: "free"
    paid: true
    sun: 0.36

    Heading { text: front.text("Ui.FreeUpgrade.Title"); font.pixelSize: Theme.huge; anchors.horizontalCenter: parent.horizontalCenter }
    // The unit that is in the box, and the better one for which it has room.
    component Box: Item {
        id: box
        property var unit
        property var name
        property var level
        property real size
        property real up: 1  // how far the unit has come out
        width: size
        height: size * 1.7
        Picture { element: box.unit; width: box.size * 0.92; x: box.size * 0.04; y: (1 - box.up) * box.size * 0.55 }
        Picture { name: "box_store"; width: box.size * 0.8; x: box.size * 0.1; y: box.size * 0.74 }
        Column {
            width: parent.width
            anchors.top: parent.bottom
            Heading { element: box.name; width: parent.width; horizontalAlignment: Text.AlignHCenter }
            Label { element: box.level; width: parent.width; horizontalAlignment: Text.AlignHCenter }
        }
    }
    Item {
        width: 352 * Theme.u
        height: 390 * Theme.u
        anchors.horizontalCenter: parent.horizontalCenter
        Box { id: now; unit: view.currentUnitImage; name: view.currentUnitName; level: view.currentUnitLevel; size: 112 * Theme.u; anchors.bottom: better.bottom }
        Heading { text: "›"; font.pixelSize: Theme.huge * 1.6; anchors { left: now.right; right: better.left; verticalCenter: now.verticalCenter } horizontalAlignment: Text.AlignHCenter }
        Box {
            id: better
            unit: view.newUnitImage; name: view.newUnitName; level: view.newUnitLevel
            size: 196 * Theme.u
            anchors.right: parent.right
            SequentialAnimation on up {
                running: screen.visible
                PropertyAction { value: 0 }
                PauseAnimation { duration: 250 }
                NumberAnimation { from: 0; to: 1; duration: 520; easing.type: Easing.OutBack; easing.overshoot: 1.8 }
            }
        }
    }
    Row {
        topPadding: 34 * Theme.u
        spacing: Theme.gap
        anchors.horizontalCenter: parent.horizontalCenter
        component Way: PushButton {
            property alias brings: further.name  // a unit that looks over the button
            width: 172 * Theme.u
            height: Theme.touch + 4 * Theme.u
            Picture { id: further; z: -1; width: 62 * Theme.u; y: -40 * Theme.u; anchors { right: parent.right; rightMargin: 8 * Theme.u } }
        }
        Way { element: view.close; look: "plain"; text: front.text("Ui.FreeUpgrade.Close", [view.currentUnitName.text]) }
        Way { element: view.zirnButton; brings: view.furtherUnitImage.picture; picture: "zirn"; note: view.price.text }
        Way { element: view.adButton; brings: view.furtherUnitImage.picture; picture: "video"; text: view.zirnButton.text; note: front.text("Ui.FreeUpgrade.Film") }
    }
}
