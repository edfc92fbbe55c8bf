import QtQuick
import style

PopUp {
    id: convert
    title: view.minMaxText.text
    close: view.backButton
    firm: true
    // From the left to the right, as one reads.
    Row {
        width: parent.width
        spacing: Theme.gap
        readonly property real pocket: (width - swap.width - 2 * spacing) / 2
        SubView { element: convert.view.from; width: parent.pocket; height: 122 * Theme.u }
        PushButton { id: swap; element: convert.view.swapButton; text: "⇄"; look: "plain"; width: Theme.touch; anchors.verticalCenter: parent.verticalCenter }
        SubView { element: convert.view.to; width: parent.pocket; height: 122 * Theme.u }
    }
    Label { element: view.rest; visible: text !== ""; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    SubView { element: view.amount; width: parent.width; height: item ? item.implicitHeight : 0 }
    PushButton { element: view.okButton; width: parent.width }
}
