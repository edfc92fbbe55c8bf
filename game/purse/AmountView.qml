import QtQuick
import style

View {
    id: amount
    implicitHeight: all.implicitHeight
    Column {
        id: all
        width: parent.width
        spacing: 3 * Theme.u
        Row {
            width: parent.width
            spacing: Theme.gap
            Field {
                id: writes
                element: amount.view.currencyField
                hint: front.text("Ui.Convert.Amount")
                width: parent.width - all_of_it.width - Theme.gap
                height: all_of_it.height
                input {
                    inputMethodHints: Qt.ImhFormattedNumbersOnly
                    font { family: Theme.headFont; pixelSize: 36 * Theme.u; weight: Font.Bold }
                }
            }
            PushButton { id: all_of_it; element: amount.view.maxButton; text: front.text("Ui.Convert.All"); look: "plain"; width: 84 * Theme.u; height: 56 * Theme.u }
        }
        Label { element: amount.view.error; visible: text !== ""; color: Theme.poppy; font.pixelSize: Theme.small; width: parent.width }
    }
    onVisibleChanged: {
        if (!visible) return
        writes.input.forceActiveFocus()
        writes.input.selectAll()
    }
}
