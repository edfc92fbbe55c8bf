import QtQuick
import style

View {
    id: prize
    readonly property int at: view.place.value
    implicitHeight: 74 * Theme.u
    Rectangle { y: 3 * Theme.u; width: parent.width; height: parent.height; radius: Theme.radius; color: Theme.side(face.color) }
    Rectangle { id: face; anchors.fill: parent; radius: Theme.radius; color: ["#f6bd41", "#c9d3da", "#dba179"][Math.min(prize.at, 3) - 1] ?? Theme.inset }
    Column {
        anchors.centerIn: parent
        width: parent.width - Theme.gap
        Row {
            spacing: 4 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            Picture { name: "zirn"; width: 22 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
            Heading { element: view.hardRewardAmount; color: Theme.ink; font.pixelSize: 24 * Theme.u }
        }
        Heading { element: view.hardRewardPercent; color: Theme.ink; opacity: 0.7; font.pixelSize: 15 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Heading { element: view.statusRewardAmount; color: Theme.ink; font.pixelSize: 15 * Theme.u; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    }
}
