import QtQuick
import style

PopUp {
    title: front.text("Ui.Jackpot.Chances")
    close: view.close
    picture: "jackpot"
    CardGrid {
        element: view.chances
        cardHeight: 182 * Theme.u
        clip: true
    }
}
