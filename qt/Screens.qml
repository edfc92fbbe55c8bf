// All windows' views, one over the other.
import QtQuick
import style

View {
    id: screens
    Repeater {
        model: screens.element ? screens.element.children : null
        delegate: Part {
            required property var model
            element: model.element
            anchors.fill: parent
        }
    }
}
