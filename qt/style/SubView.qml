// A view inside another one, painted by its own .qml. That is loaded when the view first comes in sight, and unloaded
// some time after the view was hidden.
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
    // Loads the view in advance, bit by bit, while the player looks at another one.
    function prepare() {
        if (item || inSight) return
        asynchronous = true
        setSource(front.painterOf(element.type), { element: element })
        leave.restart()
    }
    function show() {
        if (!element || !element.active) return
        if (status === Loader.Loading) source = ""  // else its .qml would begin without an element
        asynchronous = false
        const painter = front.painterOf(element.type)
        if (item && source === painter) item.element = element
        else setSource(painter, { element: element })
    }
    Timer { id: leave; interval: 30000; onTriggered: part.source = "" }
}
