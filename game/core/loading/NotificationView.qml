import QtQuick
import style

PopUp {
    title: front.text("Ui.ErrorMessage.Title")
    Label { element: view.Message; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    PushButton { element: view.Ok; width: parent.width }
}
