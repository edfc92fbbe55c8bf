import QtQuick
import style

ListRow {
    picture: view.icon.picture
    locked: !view.take.interactable
    title: view.name.text
    note: view.note.text
    progress: view.done.active ? view.done.value : -1
    progressText: view.done.active ? Math.round(view.done.value * 50) + " / 50" : ""
    chosen: element.row === 1
    PushButton { element: view.take; look: "free"; anchors.verticalCenter: parent.verticalCenter }
}
