import QtQuick
import style

PopUp {
    title: Front.text("Ui.Jackpot.Chances")
    close: view.close
    picture: "jackpot"
    CardGrid {
        element: view.chances
        cardHeight: 182 * Theme.u
        clip: true
    }
}
