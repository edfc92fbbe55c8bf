// A text in which Pip explains something. A tap anywhere closes it.
import QtQuick
import style

PopUp {
    picture: "card7"
    Label {
        text: view.message.text
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
    }
    PushButton {
        element: view.close
        text: Front.text("Ui.Tutorial.TapToClose")
        width: parent.width
    }
}
