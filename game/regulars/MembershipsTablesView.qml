import QtQuick
import style

PopUp {
    title: front.text("Ui.OfferMembership.Header")
    close: view.close
    component Says: Row {
        property string picture: ""
        property string text: ""
        spacing: Theme.gap
        Picture { name: parent.picture; width: 20 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Label { text: parent.text; soft: true; font.pixelSize: Theme.small; anchors.verticalCenter: parent.verticalCenter }
    }
    Column {  // what the pictures below stand for
        spacing: 2 * Theme.u
        Says { picture: "coin"; text: front.text("Ui.ActiveBonuses.Income.Title") }
        Says { picture: "moon"; text: front.text("Ui.Membership.OfflineBonus") }
        Says { picture: "quests"; text: front.text("Ui.Membership.Errands") }
    }
    RowList { element: view.memberships }
}
