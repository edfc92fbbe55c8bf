import QtQuick
import style

View {
    id: link
    implicitWidth: sign.implicitWidth
    implicitHeight: sign.implicitHeight
    PushButton {
        id: sign
        element: link.view.open
        look: "plain"
        width: parent.width
    }
}
