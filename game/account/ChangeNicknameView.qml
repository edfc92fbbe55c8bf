import QtQuick
import style

PopUp {
    title: Front.text("Ui.Nickname.Title")
    close: view.CloseButton
    firm: true
    HarbourOffice {
    }
    Label {
        text: Front.text("Ui.Nickname.Text")
        width: parent.width
    }
    SubView {
        element: view.name
        width: parent.width
    }
    PushButton {
        readonly property string cost: view.PriceText.text
        element: view.ContinueButton
        text: cost || Front.text("Ui.Nickname.Go")
        picture: cost ? "zirn" : ""
        note: cost ? Front.text("Ui.Nickname.Go") : ""
        look: cost ? "main" : "free"
        width: parent.width
    }
}
