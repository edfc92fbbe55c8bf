import QtQuick
import style

PopUp {
    title: view.name.text
    close: view.close

    Showpiece { picture: view.icon.picture; height: 140 * Theme.u }
    Label { element: view.info; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    RowList { element: view.items; spacing: Theme.gap * 0.5 }
    PushButton { element: view.buy; note: view.buy.interactable ? view.lasts.text : ""; width: parent.width; height: Theme.touch + 10 * Theme.u }
    Label { element: view.points; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
}
