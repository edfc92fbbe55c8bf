// Where players are written into the book: the top of each sheet that has to do with their account.
import QtQuick

Item {
    id: office
    property string clerk: "card1"
    width: parent ? parent.width : 0
    height: 96 * Theme.u
    clip: true
    Picture { name: "harbour_office"; cover: true; anchors.fill: parent }
    Picture { name: office.clerk; width: 76 * Theme.u; anchors { right: parent.right; rightMargin: 30 * Theme.u; bottom: parent.bottom; bottomMargin: 10 * Theme.u } }
    Picture { name: "harbour_counter"; cover: true; width: parent.width; height: width / 8; anchors.bottom: parent.bottom }
}
