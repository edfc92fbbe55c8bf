import QtQuick
import style

PopUp {
    id: popup
    title: front.text("Ui.Jackpot.Winners")
    close: view.close

    Showpiece {  // the jar, on the shelf where it waits for the next one
        picture: "jackpot"
        height: 112 * Theme.u
        Rectangle { width: parent.width * 0.6; height: 9 * Theme.u; radius: height / 3; color: Theme.bark; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 12 * Theme.u } }
    }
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
        height: Math.min(implicitHeight, popup.height - 280 * Theme.u)
    }
}
