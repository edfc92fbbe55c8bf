// Pip has something to explain. A tap anywhere goes on.
import QtQuick
import style

PopUp {
    picture: "card7"
    Label { text: view.message.text; width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.WordWrap }
    PushButton { element: view.close; text: front.text("Ui.Tutorial.TapToClose"); width: parent.width }
}
