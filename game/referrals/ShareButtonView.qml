import QtQuick
import style

View {
    id: one
    property alias look: sign.look
    implicitWidth: sign.implicitWidth
    implicitHeight: sign.implicitHeight
    PushButton {
        id: sign
        element: one.view.share
        width: parent.width
    }
}
