import QtQuick
import style

ListRow {
    picture: view.icon.picture
    title: view.description.text
    Heading { text: view.amount.text; color: Theme.glass; font.pixelSize: 24 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
}
