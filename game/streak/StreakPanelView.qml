import QtQuick
import style

View {
    id: days
    implicitHeight: sheet.implicitHeight
    Column {
        id: sheet
        visible: view.open.active
        width: parent.width
        Item {
            width: parent.width
            height: number.implicitHeight
            Row {
                spacing: Theme.gap
                Heading {
                    id: number
                    element: view.days
                    visible: text !== "1"
                }
                InARow {
                    days: view.days.text
                    anchors.verticalCenter: parent.verticalCenter
                }
            }
            Heading {
                element: view.bonus
                color: Theme.sea
                anchors.right: parent.right
            }
        }
        SubView {
            element: view.week
            width: parent.width
        }
        Label {
            visible: view.left.active
            text: Front.text("Ui.Streak.Left", [view.left.text])
            soft: true
            font.pixelSize: Theme.small
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
        }
    }
    TouchArea {
        visible: view.open.active
        anchors.fill: parent
        element: view.open
    }
    PushButton {
        element: view.login
        text: Front.text("Ui.Streak.Login")
        picture: "lantern_out"
        look: "plain"
        width: parent.width
    }
}
