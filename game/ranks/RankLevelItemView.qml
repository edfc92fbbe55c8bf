// One step of the stairs. It fills up from below, and what it adds stands on it.
import QtQuick
import style

View {
    Heading { id: gain; element: view.percent; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 18 * Theme.u; color: view.complete.on ? Theme.text : Theme.soft }
    Rectangle {
        anchors { top: gain.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        color: Theme.inset
        Rectangle {
            width: parent.width; height: parent.height * Math.min(1, view.bar.value)
            anchors.bottom: parent.bottom
            color: view.complete.on ? Theme.butter : Theme.glass
        }
        Rectangle { width: parent.width; height: 5 * Theme.u; color: view.complete.on ? Theme.side(Theme.butter) : Theme.bark }
        Heading {
            text: view.progress.text.replace(" / ", "/")
            color: view.complete.on ? Theme.ink : Theme.text
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            font.pixelSize: 15 * Theme.u
            lineHeight: 0.85
            anchors { bottom: parent.bottom; bottomMargin: 4 * Theme.u }
        }
    }
}
