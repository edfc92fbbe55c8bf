// One step of the stairs. It fills up from below, and what it adds stands on it.
import QtQuick
import style

View {
    Heading { id: gain; element: view.percent; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 18 * Theme.u; color: view.complete.on ? Theme.text : Theme.soft }
    Rectangle {
        anchors { top: gain.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        color: view.complete.on ? Theme.butter : Theme.inset
        Rectangle {  // above the numbers, which its edge would strike out
            visible: !view.complete.on
            width: parent.width; height: (parent.height - 24 * Theme.u) * Math.min(1, view.bar.value)
            anchors { bottom: parent.bottom; bottomMargin: 24 * Theme.u }
            color: Theme.glass
        }
        Rectangle { width: parent.width; height: 5 * Theme.u; color: view.complete.on ? Theme.side(Theme.butter) : Theme.bark }
        Heading {
            text: view.bar.value > 0 && !view.complete.on ? view.progress.text.replace(" / ", "/") : view.progress.text.split(" / ").pop()
            color: view.complete.on ? Theme.ink : Theme.text
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            font.pixelSize: 15 * Theme.u
            lineHeight: 0.85
            anchors { bottom: parent.bottom; bottomMargin: 4 * Theme.u }
        }
    }
}
