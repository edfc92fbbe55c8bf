import QtQuick
import style

View {
    implicitHeight: column.height
    visible: rows.implicitHeight > 0
    Column {
        id: column
        width: parent.width
        spacing: Theme.gap
        Heading { text: front.text("Ui.OfferMembership.Header") }
        RowList { id: rows; element: view.memberships }
    }
}
