import QtQuick
import style

View {
    implicitHeight: Math.max(errands.implicitHeight, nothing.visible ? nothing.implicitHeight : 0)
    CardGrid { id: errands; element: view.quests; anchors { left: parent.left; right: parent.right; margins: -Theme.gap * 0.6 } }
    Panel {
        id: nothing
        visible: view.quests.children.rowCount() === 0
        width: parent.width
        Picture { name: "done"; width: 84 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Label { text: front.text("Ui.Quests.Empty"); width: parent.width; soft: true; horizontalAlignment: Text.AlignHCenter }
    }
}
