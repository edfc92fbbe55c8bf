import QtQuick
import style

View {
    id: page
    implicitHeight: stats.implicitHeight
    Column {
        id: stats
        width: parent.width
        spacing: Theme.gap
        Picture { element: view.maxUnitImage; width: 130 * Theme.u; height: width; anchors.horizontalCenter: parent.horizontalCenter }
        Heading { element: view.maxUnitName; anchors.horizontalCenter: parent.horizontalCenter }
        Label { element: view.maxUnitLevelText; soft: true; anchors.horizontalCenter: parent.horizontalCenter }
        Bar { element: view.sliderLevel; text: view.playerLevel.text; fill: Theme.butter; width: parent.width }
        Item {
            width: parent.width
            height: place.height
            ListRow {
                id: place
                picture: page.view.locationIcon.picture
                title: page.view.locationText.text
                Picture { name: "map"; width: 30 * Theme.u }
            }
            TouchArea { anchors.fill: parent; element: page.view.locationButton }
        }
        ListRow { picture: "coin"; title: page.view.earningPerSec.text; note: front.text("Ui.Career.EarningPerSec") }
        ListRow { picture: "coin"; title: page.view.totalEarning.text; note: front.text("Ui.Career.TotalEarning") }
    }
}
