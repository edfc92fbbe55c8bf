import QtQuick
import style

View {
    id: panel
    implicitHeight: all.implicitHeight
    Column {
        id: all
        width: parent.width
        spacing: Theme.gap
        Flow {
            width: parent.width
            spacing: Theme.gap
            Repeater {
                model: panel.view.networks.children
                SubView { required property var model; element: model.element }
            }
        }
        PushButton { element: panel.view.history; text: front.text("Ui.Friends.History"); look: "plain"; width: parent.width }
    }
}
