// A picture of the harbour office, at the top of each window about the player's account.
import QtQuick
import style

Item {
    id: office
    property string clerk: "card1"
    width: parent ? parent.width : 0
    height: Math.max(96 * Theme.u, width / 5)
    clip: true
    Picture { name: "harbour_office"; cover: true; anchors.fill: parent }
    Picture { name: office.clerk; width: 76 * Theme.u; anchors { right: parent.right; rightMargin: office.width * 0.09; bottom: parent.bottom; bottomMargin: counter.height - 26 * Theme.u } }
    Picture { id: counter; name: "harbour_counter"; cover: true; width: parent.width; height: width / 8; anchors.bottom: parent.bottom }
    Rectangle { anchors.fill: parent; visible: Theme.dark; color: Theme.evening }
}
