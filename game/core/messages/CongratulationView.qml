import QtQuick
import style

PopUp {
    id: popup
    title: front.text("Ui.Congratulation.Title")
    Picture {
        element: view.rewardImage
        width: 128 * Theme.u
        anchors.horizontalCenter: parent.horizontalCenter
        SequentialAnimation on scale {
            running: popup.visible
            NumberAnimation { from: 0.2; to: 1; duration: 420; easing.type: Easing.OutBack }
        }
    }
    Heading { element: view.rewardText; width: parent.width; horizontalAlignment: Text.AlignHCenter }
    PushButton { element: view.close; text: front.text("Ui.Button.Thanks"); width: parent.width }
}
