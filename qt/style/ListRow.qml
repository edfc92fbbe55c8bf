// One line of a list: a picture, a text with a second one below it, a bar of progress, and its content on the right.
import QtQuick
import style

View {
    id: row
    property string picture: ""
    property string title: ""
    property string note: ""
    property real progress: -1  // of a bar, 0 to 1; below 0 there is no bar
    property string progressText: ""
    property bool locked: false
    property bool chosen: false
    property bool written: false  // on a line of the page, in place of a sheet of its own
    default property alias content: end.data
    width: parent ? parent.width : implicitWidth
    implicitHeight: Math.max(Theme.touch + 2 * Theme.gap, texts.implicitHeight + 2 * Theme.gap)

    Rectangle {
        anchors.fill: parent
        visible: !row.written
        radius: Theme.radius * 0.75
        color: row.chosen ? Theme.butter : Theme.inset
    }
    Rectangle {
        visible: row.written
        y: parent.height
        width: parent.width; height: Math.max(1, 1.5 * Theme.u)
        color: Theme.sky
        opacity: Theme.dark ? 0.25 : 0.6
    }
    Picture {
        id: stamp
        name: row.picture
        locked: row.locked
        visible: name !== ""
        width: visible ? height : 0
        height: Math.min(42 * Theme.u, row.height - Theme.gap)
        anchors { left: parent.left; leftMargin: Theme.gap * 1.25; verticalCenter: parent.verticalCenter }
    }
    Column {
        id: texts
        anchors { left: stamp.right; right: end.left; leftMargin: Theme.gap * 1.25; rightMargin: Theme.gap; verticalCenter: parent.verticalCenter }
        Heading { width: parent.width; text: row.title; font.pixelSize: 19 * Theme.u; color: row.chosen ? Theme.ink : Theme.text }
        Label { width: parent.width; text: row.note; soft: !row.chosen; color: row.chosen ? Theme.ink : Theme.soft; font.pixelSize: Theme.small }
        Loader {
            active: row.progress >= 0
            visible: active
            width: parent.width
            sourceComponent: Bar { value: row.progress; text: row.progressText }
        }
    }
    Row {
        id: end
        spacing: Theme.gap
        anchors { right: parent.right; rightMargin: Theme.gap * 1.25; verticalCenter: parent.verticalCenter }
    }
}
