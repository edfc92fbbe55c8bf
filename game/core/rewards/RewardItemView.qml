import QtQuick
import style

View {
    implicitWidth: row.implicitWidth
    implicitHeight: row.implicitHeight
    Row {
        id: row
        spacing: Theme.gap * 0.4
        Picture {
            element: view.picture
            width: 22 * Theme.u
        }
        Heading {
            element: view.amount
            font.pixelSize: 17 * Theme.u
        }
    }
}
