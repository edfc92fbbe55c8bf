import QtQuick
import style

View {
    id: prize
    readonly property int at: view.place.value
    implicitHeight: 52 * Theme.u
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.6; color: Theme.inset }
    Rectangle { width: parent.width; height: 5 * Theme.u; radius: height / 2; color: ["#f6bd41", "#c9d3da", "#dba179"][Math.min(prize.at, 3) - 1] ?? Theme.inset }
    Column {
        anchors { centerIn: parent; verticalCenterOffset: 2 * Theme.u }
        width: parent.width - Theme.gap
        Row {
            spacing: 3 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            Picture { name: "zirn"; width: 18 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { element: view.hardRewardAmount; font.pixelSize: 20 * Theme.u }
            Heading { element: view.hardRewardPercent; color: Theme.soft; font.pixelSize: 14 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
        Heading { element: view.statusRewardAmount; color: Theme.soft; font.pixelSize: 15 * Theme.u; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    }
}
