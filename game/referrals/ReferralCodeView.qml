import QtQuick
import style

Panel {
    id: panel
    readonly property var view: element ? element.of : ({})
    width: parent ? parent.width : implicitWidth
    padding: Theme.gap * 1.25
    spacing: Theme.gap * 1.25

    Landing {}
    Row {
        spacing: 6 * Theme.u
        anchors.horizontalCenter: parent.horizontalCenter
        Picture { name: "zirn"; width: 30 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Heading { element: panel.view.gift; font.pixelSize: Theme.head * 1.2 }
    }
    Label { element: panel.view.more; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    Rectangle {  // a ticket for the ferry: it is torn off at the dots
        id: ticket
        width: parent.width
        height: 64 * Theme.u
        radius: Theme.radius * 0.5
        color: Theme.sky
        Picture { name: "unit28"; width: 44 * Theme.u; x: 12 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Repeater {
            model: 7
            Rectangle { required property int index; x: 68 * Theme.u; y: (index + 0.5) * ticket.height / 7 - height / 2; width: 4 * Theme.u; height: width; radius: width / 2; color: Theme.panel }
        }
        Repeater {
            model: 2
            Rectangle { required property int index; width: 16 * Theme.u; height: width; radius: width / 2; x: index * ticket.width - width / 2; anchors.verticalCenter: parent.verticalCenter; color: Theme.panel }
        }
        Heading {
            text: panel.view.code.text || "· · · · · ·"
            color: Theme.ink
            opacity: panel.view.code.text ? 1 : 0.5
            horizontalAlignment: Text.AlignHCenter
            anchors { left: parent.left; leftMargin: 80 * Theme.u; right: parent.right; rightMargin: Theme.margin; verticalCenter: parent.verticalCenter }
            font { pixelSize: Theme.head * 1.4; letterSpacing: 2 * Theme.u }
        }
    }
    Label {
        text: panel.view.why.text
        visible: text !== ""
        soft: true
        width: parent.width
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
    }
    PushButton { element: panel.view.copy; text: front.text("Ui.Friends.Copy"); width: parent.width }
}
