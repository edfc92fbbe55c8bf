import QtQuick
import style

Rectangle {
    id: main
    color: Theme.background
    Binding { target: Theme; property: "width"; value: main.width }
    Binding { target: Theme; property: "height"; value: main.height }
    Binding { target: Theme; property: "dark"; value: front.root.text === "dark" }

    Layers { element: front.root; anchors.fill: parent }
    Effects { anchors.fill: parent }
}
