import QtQuick
import style

View {
    id: book
    readonly property var tabs: view.tabs
    readonly property int count: tabs.children.rowCount()
    readonly property bool words: width / count > 95 * Theme.u  // else closed pages show their pictures
    implicitHeight: content.implicitHeight

    Column {
        id: content
        width: parent.width
        spacing: Theme.margin
        Row {
            visible: book.tabs.active
            width: parent.width
            clip: true
            Repeater {
                model: book.tabs.children
                SubView {
                    id: tab
                    required property var model
                    readonly property bool open: element.of.open.on
                    readonly property real narrow: Math.min(50 * Theme.u, book.width / (book.count + 1))
                    element: model.element
                    width: book.words ? book.width / book.count : open ? book.width - (book.count - 1) * narrow : narrow
                    Binding { target: tab.item; property: "words"; value: book.words || tab.open }
                }
            }
        }
        Repeater {
            model: view.pages.children
            SubView {
                required property var model
                element: model.element
                width: content.width
                height: item ? item.implicitHeight : 0
            }
        }
    }
}
