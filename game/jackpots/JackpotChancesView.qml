import QtQuick
import style

PopUp {
    title: front.text("Ui.Jackpot.Chances")
    close: view.close
    picture: "jackpot"
    RowList { element: view.chances }
}
