import QtQuick
import style

PopUp {
    title: Front.text("Ui.LanguageSelection.Title")
    close: view.closeButton
    Speech {
        person: "card1"
        text: Front.text("Ui.LanguageSelection.Question")
        sheet: Theme.inset
        width: parent.width
    }
    RowList {
        element: view.languages
    }
}
