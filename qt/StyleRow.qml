import QtQuick
import style

ListRow {
    picture: view.icon.picture
    title: view.name.text
    note: view.note.text
    PushButton {
        element: view.take
        look: "free"
        anchors.verticalCenter: parent.verticalCenter
    }
}
