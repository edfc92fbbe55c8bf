import QtQuick
import style

Panel {
    id: panel
    readonly property var view: element ? element.of : ({})
    width: parent ? parent.width : implicitWidth
    spacing: Theme.margin

    Picture { name: "people"; width: 96 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
    Label {
        text: front.text("Ui.Friends.Code")
        width: parent.width
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
    }
    Rectangle {  // a label to copy down
        width: parent.width
        height: 64 * Theme.u
        radius: Theme.radius * 0.75
        color: Theme.inset
        Heading {
            text: panel.view.code.text || "· · · · · ·"
            color: panel.view.code.text ? Theme.text : Theme.soft
            width: parent.width - 2 * Theme.margin
            horizontalAlignment: Text.AlignHCenter
            anchors.centerIn: parent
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
