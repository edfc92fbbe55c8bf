import QtQuick
import style

PopUp {
    id: popup
    title: front.text("Ui.Jackpot.Winners")
    close: view.close
    picture: "jackpot"
    Label {
        visible: list.implicitHeight < 1
        text: front.text("Ui.Jackpot.Nobody")
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    RowList {
        id: list
        element: view.winners
        scrolls: true
        height: Math.min(implicitHeight, popup.height - 330 * Theme.u)
    }
}
