// The root of a window with pages that explain a game (game/core/help): HelpPages { title: Front.text("...") }
import QtQuick
import style

PopUp {
    close: view.close
    PageList {
        element: view.pages
        width: parent.width
        height: 270 * Theme.u
    }
    SubView {
        element: view.stepper
        width: parent.width
        height: Theme.touch
    }
}
