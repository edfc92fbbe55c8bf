import QtQuick
import style

View {
    implicitHeight: sign.implicitHeight
    PushButton {
        id: sign
        element: view.open
        look: "plain"
        width: parent.width
    }
}
