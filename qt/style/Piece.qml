// The base of items that show an element of the game. It takes over the element's visibility, opacity and scale.
import QtQuick

Item {
    id: piece
    property QtObject element: null
    // The animations that the logic can play here, by name: ({ Drop: dropAnimation }). For other names the piece hops.
    property var animations: null

    visible: !element || element.active
    opacity: element ? element.opacity : 1
    scale: element ? element.scale : 1
    onElementChanged: if (element) element.item = piece

    readonly property bool stands: visible && !!element && element.standsOn !== 0
    onStandsChanged: stands ? Stage.add(piece) : Stage.remove(piece)
    Component.onDestruction: if (stands) Stage.remove(piece)
    function stand() {
        const middle = item => item.mapToItem(null, item.width / 2, item.height / 2)
        const on = front.painterItem(element.standsOn)
        const to = element.toward ? front.painterItem(element.toward) : null
        let at = on ? middle(on) : front.finger
        if (to) {
            const end = middle(to)
            at = Qt.point(at.x + (end.x - at.x) * Stage.wandered, at.y + (end.y - at.y) * Stage.wandered)
        }
        at = parent.mapFromItem(null, at.x, at.y)
        x = at.x - width / 2
        y = at.y - height / 2
    }
}
