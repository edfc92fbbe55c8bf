import QtQuick
import style

Row {
    property alias element: control.element
    property alias text: words.text
    anchors.horizontalCenter: parent.horizontalCenter
    spacing: Theme.gap
    Switch {
        id: control
    }
    Label {
        id: words
        soft: true
        anchors.verticalCenter: parent.verticalCenter
    }
}
