// The gifts of the chain, which hang on a washing line.
import QtQuick
import style

PopUp {
    id: line
    title: front.text("Content.ChainOffer")
    close: view.close
    Item {
        width: parent.width
        height: stages.height
        Rectangle { x: 21 * Theme.u; width: 3 * Theme.u; height: parent.height - 30 * Theme.u; y: 4 * Theme.u; radius: width / 2; color: Theme.soft }
        Column {
            id: stages
            width: parent.width
            spacing: Theme.gap
            Repeater {
                model: line.view.stages.children
                SubView { required property var model; element: model.element; width: stages.width; height: 72 * Theme.u }
            }
        }
    }
    Label { text: front.text("Ui.Chain.TimeLeft", [view.timeLeft.text]); soft: true; anchors.horizontalCenter: parent.horizontalCenter }
}
