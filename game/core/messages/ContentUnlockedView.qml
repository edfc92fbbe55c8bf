import QtQuick
import style

PopUp {
    title: front.text("Ui.ContentUnlocked.Title")
    Picture { element: view.icon; width: 112 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
    Heading { text: view.unlockedText.text.toUpperCase(); width: parent.width; horizontalAlignment: Text.AlignHCenter }
    PushButton { element: view.close; text: front.text("Ui.Button.Ok"); width: parent.width }
}
