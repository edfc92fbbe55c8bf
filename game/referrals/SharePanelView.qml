import QtQuick
import style

View {
    id: panel
    implicitHeight: all.implicitHeight
    Column {
        id: all
        width: parent.width
        spacing: Theme.gap
        Flow {  // the link on a line of its own, and the networks below it
            id: ways
            visible: panel.view.networks.active
            width: parent.width
            spacing: Theme.gap
            Repeater {
                id: networks
                model: panel.view.networks.children
                SubView {
                    required property var model
                    required property int index
                    element: model.element
                    width: index ? (ways.width - (networks.count - 2) * ways.spacing) / (networks.count - 1) - 0.1 : ways.width
                }
            }
        }
        PushButton { element: panel.view.history; text: front.text("Ui.Friends.History"); look: "plain"; width: parent.width }
    }
}
