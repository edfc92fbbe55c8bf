// Somebody of the island asks the player over to where people talk.
import QtQuick
import style

PopUp {
    id: sheet
    property string key  // where its texts begin
    title: front.text(key + "Title")
    close: view.close
    Label { text: front.text(sheet.key + "Text"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
    PushButton { element: sheet.view.joinButton; text: front.text(sheet.key + "Join"); width: parent.width }
    AdvertToggle { element: sheet.view.dontShowToggle; text: front.text("Ui.Common.DontAskAgain") }
}
