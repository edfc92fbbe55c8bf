import QtQuick
import style

View {
    PushButton { element: view.craft; picture: "zirn"; anchors.fill: parent; look: "main" }
}
