import QtQuick
import style

View {
    implicitHeight: Math.max(errands.implicitHeight, nothing.visible ? nothing.implicitHeight : 0)
    RowList { id: errands; element: view.quests }
    Label {
        id: nothing
        visible: view.quests.children.rowCount() === 0
        text: front.text("Ui.Quests.Empty")
        width: parent.width
        soft: true
        horizontalAlignment: Text.AlignHCenter
    }
}
