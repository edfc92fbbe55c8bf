// The links below a form, as many in a line as fit.
import QtQuick
import style

Flow {
    id: links
    property ElementItem element: null
    width: parent ? parent.width : 0
    Repeater {
        model: links.element ? links.element.children : null
        SubView {
            required property var model
            element: model.element
        }
    }
}
