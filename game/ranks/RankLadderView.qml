import QtQuick
import style

View {
    implicitHeight: sheet.implicitHeight
    Panel {
        id: sheet
        width: parent.width
        Row {
            width: parent.width
            Heading { text: front.text(view.which.value === 1 ? "Ui.Ranks.Friends" : "Ui.Ranks.Points"); width: parent.width - sum.width }
            Heading { id: sum; element: view.total; color: Theme.glass }
        }
        Label { text: front.text(view.which.value === 1 ? "Ui.Ranks.Friends.Text" : "Ui.Ranks.Points.Text"); width: parent.width; soft: true; font.pixelSize: Theme.small * 1.1 }
        Row {  // stairs, each step higher than the one before
            id: stairs
            width: parent.width
            spacing: 3 * Theme.u
            Repeater {
                id: steps
                model: view.steps.children
                SubView {
                    required property var model
                    required property int index
                    element: model.element
                    width: (stairs.width + stairs.spacing) / steps.count - stairs.spacing
                    height: (64 + 84 * (index + 1) / steps.count) * Theme.u
                    anchors.bottom: parent.bottom
                }
            }
        }
    }
}
