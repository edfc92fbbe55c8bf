// The pieces that stand over others, or under the finger: they are moved while there are any.
pragma Singleton
import QtQuick

FrameAnimation {
    property var standing: []
    property string soon  // the view that will open next, as far as one can tell
    property real wandered: 0  // how far the wandering ones have come, 0 to 1
    running: standing.length > 0
    onTriggered: {
        const share = elapsedTime % 1.5 / 1.5
        wandered = share * share * (3 - 2 * share)
        for (const piece of standing) piece.stand()
    }
    function add(piece) {
        standing = standing.filter(p => p && p !== piece).concat([piece])
        piece.stand()  // or it is seen elsewhere first, for a frame
    }
    function remove(piece) { standing = standing.filter(p => p && p !== piece) }
}
