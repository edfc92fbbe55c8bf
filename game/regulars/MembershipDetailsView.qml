import QtQuick
import style

PopUp {
    title: view.name.text
    close: view.close

    Item {
        width: parent.width; height: 120 * Theme.u
        Picture {
            name: "rays"
            width: parent.height * 1.5; height: width
            anchors.centerIn: parent
            opacity: Theme.dark ? 0.1 : 0.5
        }
        Picture { element: view.icon; width: parent.height; height: width; anchors.centerIn: parent }
    }
    Label { element: view.info; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    RowList { element: view.items; spacing: Theme.gap * 0.5 }
    PushButton { element: view.buy; note: view.buy.interactable ? view.lasts.text : ""; width: parent.width; height: Theme.touch + 10 * Theme.u }
    Label { element: view.points; soft: true; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.small }
}
