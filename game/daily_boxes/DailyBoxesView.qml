import QtQuick
import style

// Tins on a shelf. Each stands where the bar below it has to come to.
Panel {
    id: panel
    readonly property var view: element ? element.of : ({})
    width: parent ? parent.width : implicitWidth
    padding: Theme.gap * 1.25
    spacing: Theme.gap * 0.5

    Item {
        width: parent.width
        height: 74 * Theme.u
        Repeater {
            model: panel.view.boxes.children
            SubView {
                required property var model
                element: model.element
                width: 62 * Theme.u
                height: parent.height
                x: Math.min(parent.width * element.of.at.value - width / 2, parent.width - width)
            }
        }
        TouchArea { element: panel.view.info; width: Theme.touch; height: Theme.touch; anchors { left: parent.left; bottom: parent.bottom } }
        Column {
            anchors { left: parent.left; bottom: parent.bottom }
            Heading { text: panel.view.done.text; font.pixelSize: Theme.head * 1.4 }
            Label { text: front.text("Ui.DailyBoxes.Today"); soft: true; font.pixelSize: Theme.small }
        }
    }
    Bar { element: panel.view.progress; width: parent.width; fill: Theme.butter }
    SubView { element: panel.view.hint; width: parent.width; height: inSight && item ? item.implicitHeight : 0 }
}
