// What is in front of all windows.
import QtQuick
import style

View {
    id: toasts
    Repeater {
        model: toasts.element ? toasts.element.children : null
        delegate: Part {
            required property var model
            element: model.element
            anchors.fill: parent
        }
    }
}
