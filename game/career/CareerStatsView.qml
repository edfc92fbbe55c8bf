// Two pages of the logbook: the player's place on the left, the best tobb on the right, and statistics below.
import QtQuick
import style

View {
    id: page
    implicitHeight: stats.implicitHeight

    component Leaf: Rectangle {
        id: leaf
        property QtObject picture: null
        property string name: ""
        property string note: ""
        property QtObject way: null  // the button that opens more about it
        width: (page.width - 2 * Theme.u) / 2
        height: parent.height
        radius: 6 * Theme.u
        color: Theme.inset
        Rectangle {  // a picture that was glued in
            width: parent.width - 2 * Theme.gap; height: width * 1.1
            x: Theme.gap; y: Theme.gap
            radius: 3 * Theme.u
            color: Theme.dark ? "#33486b" : Theme.sky
            Picture { element: leaf.picture; width: parent.width * 0.94; anchors.centerIn: parent }
            Picture { name: "map"; visible: !!leaf.way; width: 34 * Theme.u; anchors { right: parent.right; bottom: parent.bottom; margins: 4 * Theme.u } }
        }
        Column {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.gap }
            Heading { text: leaf.name; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 21 * Theme.u }
            Label { text: leaf.note; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
        }
        TouchArea { visible: !!leaf.way; anchors.fill: parent; element: leaf.way }
    }
    component Sum: Column {
        property string name: ""
        property string value: ""
        width: (page.width - Theme.gap) / 2
        Picture { name: "coin"; width: 46 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Heading { text: parent.value; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 36 * Theme.u }
        Label { text: parent.name; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
    }

    Column {
        id: stats
        width: parent.width
        spacing: Theme.margin * 1.5
        Row {
            width: parent.width
            height: width * 0.55 + 52 * Theme.u
            spacing: 2 * Theme.u  // the fold
            Leaf { picture: view.locationIcon; name: view.locationText.text; note: front.text("Ui.Career.Here"); way: view.locationButton }
            Leaf { picture: view.maxUnitImage; name: view.maxUnitName.text; note: view.maxUnitLevelText.text }
        }
        Row {
            width: parent.width
            spacing: Theme.gap
            Sum { value: view.earningPerSec.text; name: front.text("Ui.Career.EarningPerSec") }
            Sum { value: view.totalEarning.text; name: front.text("Ui.Career.TotalEarning") }
        }
        Bar { element: view.sliderLevel; text: view.playerLevel.text; fill: Theme.butter; width: parent.width; height: 28 * Theme.u }
    }
}
