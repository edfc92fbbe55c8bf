import QtQuick
import style

View {
    id: prize
    property int row: 0
    readonly property color ink: row < 1 ? Theme.ink : Theme.text
    Rectangle { anchors.fill: parent; radius: Theme.radius * 0.75; color: [Theme.butter, Theme.sheet(Theme.sky), Theme.inset][prize.row] }
    Rectangle { visible: prize.row < 1; width: icon.width + 8 * Theme.u; height: width; radius: width / 2; color: Theme.paper; anchors.centerIn: icon }
    Picture { id: icon; element: view.icon; width: [64, 56, 44][prize.row] * Theme.u; y: (prize.row < 1 ? 11 : 7) * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
    Heading {
        element: view.name
        color: prize.ink
        width: parent.width - Theme.gap; height: 2 * font.pixelSize
        wrapMode: Text.Wrap
        lineHeight: 0.85
        fontSizeMode: Text.HorizontalFit
        font.pixelSize: [19, 17, 15][prize.row] * Theme.u
        horizontalAlignment: Text.AlignHCenter
        anchors { horizontalCenter: parent.horizontalCenter; bottom: chance.top }
    }
    Heading { id: chance; element: view.chance; color: prize.ink; font.pixelSize: [28, 25, 22][prize.row] * Theme.u; anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 2 * Theme.u } }
}
