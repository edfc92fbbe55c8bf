import QtQuick
import style

View {
    implicitHeight: sheet.implicitHeight
    Panel {
        id: sheet
        width: parent.width
        padding: Theme.margin * 1.25
        Picture { element: view.gameIcon; width: 72 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
        Heading { element: view.gameNameText; width: parent.width; horizontalAlignment: Text.AlignHCenter }
        Heading { element: view.descriptionText; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: Theme.head * 1.15 }
        Label { element: view.hintDescriptionText; width: parent.width; horizontalAlignment: Text.AlignHCenter; soft: true }
        Bar { element: view.condition; text: view.conditionText.text; width: parent.width }
        PushButton { element: view.merge; text: front.text("Ui.Regatta.ToTheBoard"); anchors.horizontalCenter: parent.horizontalCenter }
    }
}
