import QtQuick
import style

// The question of a poll, and the time until it ends.
Column {
    id: card
    required property var view  // the view around it
    property bool over: false
    width: parent ? parent.width : 0
    spacing: 2 * Theme.u
    Heading {
        element: card.view.question
        width: parent.width
        wrapMode: Text.Wrap
        fontSizeMode: Text.FixedSize
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: Theme.head * 1.1
    }
    Label {
        text: card.view.timeLeft.active ? Front.text("Polls.EndsIn", [card.view.timeLeft.text]) : card.over ? Front.text("Polls.Over") : ""
        soft: true
        font.pixelSize: Theme.small
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
}
