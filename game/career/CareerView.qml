import QtQuick
import style

PopUp {
    title: front.text("Ui.Career.Title")
    close: view.close
    above: Theme.balances
    SubView { element: view.pages; width: parent.width; height: item ? item.implicitHeight : 0 }
}
