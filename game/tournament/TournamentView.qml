import QtQuick
import style

Page {
    title: Front.text("Ui.Tournament.Title")
    close: view.close
    above: Theme.balances
    below: Theme.tabs
    book: view.pages
}
