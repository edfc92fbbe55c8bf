import QtQuick
import style

Celebration {
    id: end
    close: view.continueButton
    goOn: front.text("Ui.Regatta.GoOn")
    readonly property int step: view.step.value

    Heading {
        text: front.text(["Ui.Regatta.Over.Title", "Ui.Regatta.Over.Next", "Ui.Regatta.Over.Prize"][end.step])
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: Theme.head * 1.3
    }
    Item {
        width: parent.width
        height: 230 * Theme.u
        Rectangle { visible: end.step < 2; width: height; height: parent.height; radius: height / 2; color: "#2e6488"; anchors.centerIn: parent }
        Picture { visible: end.step === 0; name: "paper_boat"; width: 160 * Theme.u; anchors.centerIn: parent }
        Picture {
            element: view.oldLeague
            visible: end.step === 1 && view.change.value < 0.5
            width: 150 * Theme.u; anchors { centerIn: parent; horizontalCenterOffset: 14 * Theme.u }
            scale: 1 - 0.9 * view.change.value
        }
        Picture {
            element: view.newLeague
            visible: end.step === 1 && view.change.value >= 0.5
            width: 150 * Theme.u; anchors { centerIn: parent; horizontalCenterOffset: 14 * Theme.u }
            scale: 0.1 + 1.8 * (view.change.value - 0.5)
        }
        Row {
            visible: end.step === 2
            spacing: Theme.margin
            anchors.centerIn: parent
            Repeater {
                model: view.rewards.children
                SubView { required property var model; element: model.element }
            }
        }
    }
    Heading {
        text: end.step === 0 ? view.placeInfoText.text : end.step === 1 ? view.leagueText.text : ""
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
        font.pixelSize: end.step === 0 ? Theme.huge * 1.4 : Theme.head * 1.2
    }
}
