import QtQuick
import style

PopUp {
    title: front.text("Ui.LanguageSelection.Title")
    close: view.closeButton
    RowList { element: view.languages }
}
