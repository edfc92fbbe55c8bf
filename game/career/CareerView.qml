import QtQuick
import style

PopUp {
    title: front.text("Ui.Career.Title")
    close: view.close
    above: Theme.balances
    SubView { element: view.pages; width: parent.width; height: Math.max(605 * Theme.u, item ? item.implicitHeight : 0) }  // the pages of a book have one size
}
