import QtQuick
import style

ListRow {
    picture: view.sprite.picture
    title: view.name.text
    Heading { text: view.count.text; color: Theme.glass }
}
