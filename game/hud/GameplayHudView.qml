import QtQuick
import style

View {
    id: bar
    anchors.fill: parent

    Item {
        width: parent.width
        height: Theme.tabs
        y: parent.height - raised * height
        property real raised: view.tabs.active ? 1 : -0.1
        Behavior on raised  {
            NumberAnimation {
                duration: 160
                easing.type: Easing.OutQuad
            }
        }

        Rectangle {
            anchors.fill: parent
            color: Theme.panel
        }
        Rectangle {
            width: parent.width
            height: 2 * Theme.u
            color: Theme.shade
        }
        TouchArea {
            anchors.fill: parent
            element: bar.element
        }
        Row {
            id: row
            anchors {
                top: parent.top
                bottom: parent.bottom
                horizontalCenter: parent.horizontalCenter
            }
            Repeater {
                id: tabs
                model: view.tabs.children
                delegate: SubView {
                    required property var model
                    element: model.element
                    width: Theme.column / Math.max(tabs.count, 1)
                    height: row.height
                }
            }
        }
    }
}
