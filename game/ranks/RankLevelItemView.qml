// One step of the stairs. It fills up from the ground, what it adds stands on it, and below it the stars that it takes.
import QtQuick
import style

View {
    id: step
    Heading { id: gain; element: view.percent; width: parent.width; horizontalAlignment: Text.AlignHCenter; font.pixelSize: 18 * Theme.u; color: view.complete.on ? Theme.text : Theme.soft }
    Rectangle {
        anchors { top: gain.bottom; bottom: stars.top; left: parent.left; right: parent.right }
        color: view.complete.on ? Theme.butter : Theme.inset
        Rectangle {
            visible: !view.complete.on
            width: parent.width; height: (parent.height - edge.height) * Math.min(1, view.bar.value)
            anchors.bottom: parent.bottom
            color: Theme.glass
        }
        Rectangle { id: edge; width: parent.width; height: 5 * Theme.u; color: view.complete.on ? Theme.side(Theme.butter) : Theme.bark }
    }
    Row {
        id: stars
        height: 20 * Theme.u
        spacing: Theme.u
        anchors { bottom: parent.bottom; horizontalCenter: parent.horizontalCenter }
        Picture { id: star; name: "star"; width: 11 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Heading {
            text: view.bar.value > 0 && !view.complete.on ? view.progress.text.replace(" / ", "/") : view.progress.text.split(" / ").pop()
            color: view.complete.on ? Theme.soft : Theme.text
            font.pixelSize: 15 * Theme.u
            width: Math.min(implicitWidth, step.width - star.width - Theme.u)
            anchors.verticalCenter: parent.verticalCenter
        }
    }
}
