import QtQuick
import style

PopUp {
    title: front.text("Ui.PrivacyPolicy.Title")
    veiled: false  // the island behind the window stays bright, as players see it here for the first time
    above: 264 * Theme.u  // below its name
    Label { text: front.text("Ui.PrivacyPolicy.Message"); width: parent.width; horizontalAlignment: Text.AlignHCenter }
    PushButton { element: view.AcceptPrivacyPolicy; text: front.text("Ui.PrivacyPolicy.Accept"); width: parent.width }
    PushButton { element: view.OpenPrivacyPolicy; look: "plain"; text: front.text("Ui.PrivacyPolicy.Read"); width: parent.width }
}
