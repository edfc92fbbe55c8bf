import QtQuick
import style

PopUp {
    title: front.text("Ui.Reconnect.Title")
    Picture { name: "cloud_boot"; width: 96 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
    Label { text: front.text("Ui.Reconnect.Text"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
}
