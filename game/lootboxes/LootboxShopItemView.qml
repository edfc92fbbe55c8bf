import QtQuick
import style

View {
    id: item
    readonly property bool ready: view.open.active
    implicitHeight: 226 * Theme.u

    Rectangle { x: 3 * Theme.u; y: 4 * Theme.u; width: parent.width; height: parent.height; radius: Theme.radius; color: Theme.shade }
    Rectangle { anchors.fill: parent; radius: Theme.radius; color: Theme.panel }
    Rectangle {  // the beach with the parcel
        id: beach
        x: Theme.gap; y: Theme.gap
        width: parent.width - 2 * Theme.gap
        height: 106 * Theme.u
        radius: Theme.radius * 0.7
        color: Theme.dark ? Theme.inset : Theme.sky
        clip: true
        Rectangle { width: parent.width; height: parent.height * 0.42; y: parent.height * 0.58; radius: parent.radius; color: Theme.dark ? "#3a4a68" : "#f3e3bd" }
        Rectangle { width: parent.width; height: parent.height * 0.1; y: parent.height * 0.52; color: Theme.dark ? "#2e4a66" : Theme.glass; opacity: 0.6 }
    }
    Parcel {
        id: parcel
        kind: item.view.kind.value
        width: 104 * Theme.u; height: width
        anchors.horizontalCenter: parent.horizontalCenter
        y: Theme.gap
        transformOrigin: Item.Bottom
        SequentialAnimation on rotation {  // the parcel shakes when the player can open it
            running: item.ready && item.visible
            loops: Animation.Infinite
            onRunningChanged: if (!running) parcel.rotation = 0
            PauseAnimation { duration: 1900 + 300 * parcel.kind }
            NumberAnimation { to: -4; duration: 70 }
            NumberAnimation { to: 4; duration: 110 }
            NumberAnimation { to: -3; duration: 100 }
            NumberAnimation { to: 0; duration: 80 }
        }
    }
    Column {
        anchors { left: parent.left; right: parent.right; top: beach.bottom; margins: Theme.gap * 1.25; topMargin: Theme.gap * 0.5 }
        Heading { element: view.name; width: parent.width; font.pixelSize: 22 * Theme.u }
        Label { element: view.description; soft: true; width: parent.width; font.pixelSize: Theme.small; maximumLineCount: 2 }
    }
    Rectangle {  // the price, or the time until the next free parcel
        id: sign
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.gap }
        height: 38 * Theme.u
        radius: Theme.radius * 0.7
        color: item.ready ? Theme.glass : view.price.active && !view.soldOut.on ? Theme.butter : Theme.inset
        Row {
            anchors.centerIn: parent
            spacing: Theme.gap * 0.75
            Picture { name: item.ready ? "" : view.price.active ? "zirn" : "clock"; visible: name !== ""; width: 24 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading {
                text: item.ready ? front.text("Ui.Button.OpenLootbox") : view.price.active ? view.price.text : view.timeLeft.text
                color: view.soldOut.on ? Theme.soft : Theme.on(sign.color)
                font.pixelSize: 22 * Theme.u
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
    Rectangle {
        visible: view.stock.active && !item.ready
        width: stock.implicitWidth + 12 * Theme.u; height: 19 * Theme.u; radius: height / 2
        anchors { right: beach.right; top: beach.top; margins: 5 * Theme.u }
        color: Theme.panel
        Label { id: stock; text: view.stock.text; font.pixelSize: 11 * Theme.u; anchors.centerIn: parent }
    }
    Rectangle {  // the zirn in the parcel
        visible: view.glass.active
        width: glass.width + 10 * Theme.u; height: 22 * Theme.u; radius: height / 2
        anchors { left: beach.left; bottom: beach.bottom; margins: 5 * Theme.u }
        color: Theme.panel
        Row {
            id: glass
            anchors.centerIn: parent
            spacing: 2 * Theme.u
            Picture { name: "zirn"; width: 16 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { text: "+" + view.glass.text; font.pixelSize: 15 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
    }
    Badge { element: view.amount; anchors { right: parent.right; top: parent.top; margins: -4 * Theme.u } }
    Piece {
        element: view.info
        anchors.fill: parent
        TouchArea { anchors.fill: parent; element: view.info }
    }
}
