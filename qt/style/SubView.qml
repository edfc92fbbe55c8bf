// A view inside another one, painted by the .qml of its own. It is made when it first comes in sight, and goes some time
// after it went.
import QtQuick

Loader {
    id: part
    property QtObject element: null
    readonly property bool inSight: !!element && element.active
    visible: inSight
    onElementChanged: show()
    onInSightChanged: {
        show()
        inSight ? leave.stop() : leave.restart()
    }
    // Beforehand, bit by bit, while the player still looks at something else.
    function prepare() {
        if (item || inSight) return
        asynchronous = true
        setSource(front.painterOf(element.type), { element: element })
        leave.restart()
    }
    function show() {
        if (!element || !element.active) return
        if (status === Loader.Loading) source = ""  // finished at once, it would have no element at first
        asynchronous = false
        const painter = front.painterOf(element.type)
        if (item && source === painter) item.element = element
        else setSource(painter, { element: element })
    }
    Timer { id: leave; interval: 30000; onTriggered: part.source = "" }
}
