import QtQuick
import style

PopUp {
    title: view.leagueHeaderText.text
    close: view.closeButton
    picture: view.leagueImage.picture
    Label { text: front.text("Ui.Regatta.Rewards"); width: parent.width; horizontalAlignment: Text.AlignHCenter; soft: true }
    RowList { element: view.collection }
}
