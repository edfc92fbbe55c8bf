import QtQuick
import style

Rectangle {
    id: main
    color: Theme.background
    Binding { target: Theme; property: "width"; value: main.width }
    Binding { target: Theme; property: "dark"; value: front.root.text === "dark" }

    Repeater {
        model: front.root.children
        delegate: Part {
            required property var model
            element: model.element
            anchors.fill: parent
        }
    }
    Effects { anchors.fill: parent }
}
