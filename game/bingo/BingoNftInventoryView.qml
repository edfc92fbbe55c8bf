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
        Picture { name: "postcard"; width: 120 * Theme.u; anchors.horizontalCenter: parent.horizontalCenter }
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
