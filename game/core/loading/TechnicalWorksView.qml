import QtQuick
import style

PopUp {
    title: Front.text("Ui.TechnicalWorks.Title")
    picture: "gear"
    Label {
        text: Front.text("Ui.TechnicalWorks.Message")
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
}
