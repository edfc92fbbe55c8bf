import QtQuick
import style

View {
    id: one
    implicitWidth: sign.implicitWidth
    implicitHeight: sign.implicitHeight
    PushButton { id: sign; element: one.view.share; look: "plain"; width: parent.width }
}
