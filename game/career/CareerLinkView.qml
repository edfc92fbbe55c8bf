import QtQuick
import style

View {
    implicitHeight: sign.implicitHeight
    PushButton { id: sign; element: view.open; text: front.text(view.name.text); note: front.text(view.name.text + ".Note"); look: "plain"; width: parent.width }
    Badge { element: view.waiting; anchors { right: parent.right; top: parent.top; margins: -5 * Theme.u } }
}
