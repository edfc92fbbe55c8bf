import QtQuick
import style

View {
    implicitHeight: column.height
    visible: cups.count > 0
    Column {
        id: column
        width: parent.width
        spacing: Theme.gap
        Heading { text: front.text("Ui.OfferMembership.Header") }
        Repeater {
            id: cups
            model: view.memberships.children
            SubView {
                required property var model
                element: model.element
                width: column.width
                height: item ? item.implicitHeight : 0
            }
        }
    }
}
