import QtQuick
import style

PopUp {
    id: book
    title: front.text("Ui.Career.Title")
    close: view.close
    above: Theme.balances
    // Its pages have one size, for which the screen should have room: a smaller scale would blur lines and switches.
    readonly property real page: Math.min(605 * Theme.u, height - above - 7.5 * Theme.margin)
    SubView { element: view.pages; width: parent.width; height: Math.max(book.page, item ? item.implicitHeight : 0) }
}
