import QtQuick
import style

Page {
    id: page
    title: Front.text("Ui.Events.Title")
    close: view.close
    above: Theme.balances
    below: Theme.tabs
    Repeater {
        model: page.view.events.children
        SubView {
            required property var model
            element: model.element
            width: parent.width
            height: Math.round(Math.max(118 * Theme.u, (page.height - page.above - page.below - Theme.touch - 4 * Theme.margin) / 3 - Theme.margin * 0.5))
        }
    }
}
