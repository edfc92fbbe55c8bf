// Lies over something that isn't open yet and says when it will be: Locked { visible: ...; text: "At level 12" }
// A picture alone has `locked` for that.
import QtQuick
import style

Rectangle {
    id: cover
    property string text: ""
    anchors.fill: parent
    radius: Theme.radius
    color: Theme.dark ? "#b0141d30" : "#b0dce6e6"

    Rectangle {
        anchors.fill: says
        anchors.margins: -Theme.gap
        radius: height / 2
        color: Theme.panel
    }
    Row {
        id: says
        anchors.centerIn: parent
        spacing: Theme.gap
        Picture { name: "lock"; width: Math.min(28 * Theme.u, cover.height * 0.6); anchors.verticalCenter: parent.verticalCenter }
        Heading {
            text: cover.text
            width: Math.min(implicitWidth, cover.width - 70 * Theme.u)
            font.pixelSize: 19 * Theme.u
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
