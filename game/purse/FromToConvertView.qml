import QtQuick
import style

PopUp {
    id: convert
    title: view.minMaxText.text
    close: view.backButton
    firm: true
    picture: "purse"
    // From the left to the right, as one reads.
    Row {
        width: parent.width
        spacing: Theme.gap
        readonly property real pocket: (width - swap.width - 2 * spacing) / 2
        SubView { element: convert.view.from; width: parent.pocket; height: 62 * Theme.u }
        PushButton { id: swap; element: convert.view.swapButton; text: "→"; look: "plain"; width: Theme.touch; anchors.verticalCenter: parent.verticalCenter }
        SubView { element: convert.view.to; width: parent.pocket; height: 62 * Theme.u }
    }
    SubView { element: view.amount; width: parent.width; height: item ? item.implicitHeight : 0 }
    Label { element: view.rest; visible: text !== ""; soft: true; font.pixelSize: Theme.small; width: parent.width }
    PushButton { element: view.okButton; text: front.text("Ui.Convert.Go"); width: parent.width }
}
