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
    function show() {
        if (!element || !element.active) return
        const painter = front.painterOf(element.type)
        if (item && source === painter) item.element = element
        else setSource(painter, { element: element })
    }
    Timer { id: leave; interval: 30000; onTriggered: part.source = "" }
}
