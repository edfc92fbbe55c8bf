import QtQuick
import style

View {
    id: page
    implicitHeight: panels.implicitHeight
    Flow {
        id: panels
        width: parent.width
        spacing: Theme.margin
        Repeater {
            model: page.element ? page.element.children : null
            SubView {
                required property var model
                element: model.element
                readonly property int abreast: item && item.abreast || 1  // how many such panels share a line
                width: Math.floor((panels.width - (abreast - 1) * panels.spacing) / abreast)
                height: item ? item.implicitHeight : 0
            }
        }
    }
}
