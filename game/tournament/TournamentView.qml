import QtQuick
import style

Page {
    title: front.text("Ui.Regatta.Title")
    close: view.close
    above: Theme.balances
    below: Theme.tabs
    SubView { element: view.pages; width: parent.width; height: item ? item.implicitHeight : 0 }
}
