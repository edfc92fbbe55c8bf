import QtQuick
import style

PopUp {
    title: front.text("Ui.Jackpot.Chances")
    close: view.close
    RowList { element: view.chances }
}
