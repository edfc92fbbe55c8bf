import QtQuick
import style

View {
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.4; color: Theme.paper }
    Column {
        anchors.centerIn: parent
        Row {
            spacing: 3 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            Heading { text: "+" + view.hardRewardAmount.text; color: Theme.ink; font.pixelSize: 25 * Theme.u }
            Picture { name: "zirn"; width: 22 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { element: view.hardRewardPercent; color: "#6d7688"; font.pixelSize: 15 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            spacing: 3 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            Heading { text: "+" + view.statusRewardAmount.text; color: Theme.ink; font.pixelSize: 18 * Theme.u }
            Picture { name: "membership_gold"; width: 22 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}
