// A few words at the upper edge that go by themselves.
import QtQuick

View {
    id: toast
    property string text: ""
    property string picture: ""
    width: Math.min(Theme.column - 2 * Theme.margin, words.implicitWidth + 2 * Theme.margin + (picture ? 40 * Theme.u : 0))
    height: Math.max(Theme.touch, words.implicitHeight + 1.5 * Theme.margin)
    anchors.horizontalCenter: parent ? parent.horizontalCenter : undefined
    y: visible ? 72 * Theme.u : -height
    Behavior on y { NumberAnimation { duration: 260; easing.type: Easing.OutBack } }

    Rectangle { anchors.fill: parent; radius: Theme.radius; color: Theme.dark ? Theme.paper : Theme.ink }
    Picture {
        id: stamp
        name: toast.picture
        visible: name !== ""
        width: visible ? 28 * Theme.u : 0
        height: width
        anchors { left: parent.left; leftMargin: Theme.margin; verticalCenter: parent.verticalCenter }
    }
    Label {
        id: words
        text: toast.text
        color: Theme.dark ? Theme.ink : Theme.paper
        verticalAlignment: Text.AlignVCenter
        anchors { left: stamp.right; right: parent.right; top: parent.top; bottom: parent.bottom; leftMargin: stamp.visible ? Theme.gap : 0; rightMargin: Theme.margin }
    }
}
