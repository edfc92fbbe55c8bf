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
    Label {
        text: front.text("Ui.FreeUpgrade.Text", [view.currentUnitName.text, view.newUnitName.text])
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }

    // The unit in the box, and the better one that it could hold.
    Item {
        width: parent.width
        height: 250 * Theme.u
        Picture {
            property real up: 1
            element: view.newUnitImage
            width: 170 * Theme.u
            x: (parent.width - width) / 2
            y: (1 - up) * 110 * Theme.u
            SequentialAnimation on up {
                running: screen.visible
                PropertyAction { value: 0 }
                PauseAnimation { duration: 250 }
                NumberAnimation { from: 0; to: 1; duration: 520; easing.type: Easing.OutBack; easing.overshoot: 1.8 }
            }
        }
        Picture { name: "box_store"; width: 150 * Theme.u; x: (parent.width - width) / 2; y: parent.height - height * 0.94 }
    }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: Theme.gap
        Picture { element: view.currentUnitImage; width: 34 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Label { text: view.currentUnitLevel.text; soft: true; anchors.verticalCenter: parent.verticalCenter }
        Heading { text: "›"; anchors.verticalCenter: parent.verticalCenter }
        Heading { text: view.newUnitLevel.text; anchors.verticalCenter: parent.verticalCenter }
    }
    Item { width: 1; height: Theme.gap }

    component Way: PushButton {
        width: 250 * Theme.u
        height: Theme.touch + 10 * Theme.u
        anchors.horizontalCenter: parent.horizontalCenter
    }
    Way { element: view.close; look: "plain"; text: front.text("Ui.FreeUpgrade.Close", [view.currentUnitName.text]) }
    Way { element: view.zirnButton; picture: "zirn"; note: view.price.text }
    Way { element: view.adButton; picture: "video"; text: view.zirnButton.text; note: front.text("Ui.FreeUpgrade.Film") }
}
