import QtQuick
import style

// Where money is, and how much: a purse, a wallet.
Rectangle {
    id: pocket
    property string picture: ""
    property QtObject amount: null
    property string text: ""
    property bool zirn: false  // the amount has the picture of zirn beside it
    height: 122 * Theme.u
    radius: Theme.radius * 0.75
    color: Theme.inset
    Column {
        anchors.centerIn: parent
        width: parent.width - Theme.gap
        Picture { name: pocket.picture; width: 60 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Row {
            spacing: 4 * Theme.u
            anchors.horizontalCenter: parent.horizontalCenter
            Heading { element: pocket.amount; font.pixelSize: 28 * Theme.u; width: Math.min(implicitWidth, pocket.width - (pocket.zirn ? 42 : 16) * Theme.u) }
            Picture { visible: pocket.zirn; name: "zirn"; width: 22 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        }
        Label { text: pocket.text; soft: true; font.pixelSize: Theme.small * 1.1; width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.NoWrap; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 9 }
    }
}
