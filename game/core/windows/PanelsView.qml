import QtQuick
import style

View {
    id: page
    implicitHeight: panels.implicitHeight
    Column {
        id: panels
        width: parent.width
        spacing: Theme.margin
        Repeater {
            model: page.element ? page.element.children : null
            SubView {
                required property var model
                element: model.element
                width: panels.width
                height: item ? item.implicitHeight : 0
            }
        }
    }
}
