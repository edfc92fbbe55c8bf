// Moves the pieces that stand on other elements or under the finger, in each frame.
pragma Singleton
import QtQuick

FrameAnimation {
    property var standing: []
    property string soon  // the type of the view that is likely to open next
    property real wandered: 0  // how far pieces with a `toward` have moved there, 0 to 1
    running: standing.length > 0
    onTriggered: {
        const share = elapsedTime % 1.5 / 1.5
        wandered = share * share * (3 - 2 * share)
        for (const piece of standing) piece.stand()
    }
    function add(piece) {
        standing = standing.filter(p => p && p !== piece).concat([piece])
        piece.stand()  // else it is seen elsewhere for a frame
    }
    function remove(piece) { standing = standing.filter(p => p && p !== piece) }
}
