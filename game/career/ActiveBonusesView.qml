import QtQuick
import style

// What Dr Lull has worked out, and beside it what goes into it.
View {
    id: bonuses
    implicitHeight: page.implicitHeight
    LogbookTiles {
        id: page
        list: bonuses.view.bonuses
        lead: Rectangle {
            radius: Theme.radius * 0.75
            color: Theme.bark
            Rectangle {
                id: board
                anchors { fill: parent; margins: 6 * Theme.u }
                radius: Theme.radius * 0.4
                color: Theme.dark ? Theme.shade : Theme.ink
                Picture { id: coach; name: "card9"; width: Math.min(96 * Theme.u, parent.height * 0.62); anchors { left: parent.left; bottom: parent.bottom } }
                Heading {
                    readonly property bool counts: bonuses.view.sum.active
                    text: counts ? bonuses.view.sum.text : front.text("Ui.ActiveBonuses.None")
                    color: Theme.butter
                    font.pixelSize: (counts ? 66 : 23) * Theme.u
                    wrapMode: Text.Wrap
                    fontSizeMode: Text.Fit
                    height: parent.height * 0.45
                    width: parent.width - 2 * Theme.gap
                    x: Theme.gap
                    horizontalAlignment: Text.AlignHCenter
                }
                Heading {
                    visible: bonuses.view.sum.active
                    text: front.text("Ui.ActiveBonuses.Sum")
                    color: Theme.paper
                    font.pixelSize: 20 * Theme.u
                    wrapMode: Text.Wrap
                    fontSizeMode: Text.Fit
                    height: parent.height * 0.5
                    anchors { left: coach.right; right: parent.right; rightMargin: Theme.gap; bottom: parent.bottom }
                }
            }
        }
    }
}
