import QtQuick
import style

Page {
    id: page
    title: front.text("Ui.Bingo.Kept")
    close: view.close
    above: Theme.balances
    header: PushButton { element: view.info; look: "plain"; text: "?"; width: Theme.touch }

    Panel {
        visible: list.implicitHeight < 1
        width: parent.width
        Item {  // three unknown postcards, while the player has none
            width: parent.width
            height: 196 * Theme.u
            Repeater {
                model: 3
                Postcard {
                    required property int index
                    picture: "postcard" + (index + 1)
                    known: false
                    width: 140 * Theme.u; height: width
                    x: parent.width / 2 + (index * 78 - 148) * Theme.u
                    y: [24, 12, 30][index] * Theme.u
                    rotation: [-9, 2, 10][index]
                }
            }
        }
        Label { text: front.text("Ui.Bingo.NothingKept"); width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap }
    }
    RowList {
        id: list
        element: view.seasons
        scrolls: true
        rowHeight: 400 * Theme.u
        height: page.height - page.above - Theme.touch - 2 * Theme.margin
    }
}
