import QtQuick
import style

PopUp {
    title: view.leagueHeaderText.text
    close: view.closeButton
    picture: view.leagueImage.picture
    Label { element: view.rules; width: parent.width; horizontalAlignment: Text.AlignHCenter; soft: true }
    RowList { element: view.collection }
}
