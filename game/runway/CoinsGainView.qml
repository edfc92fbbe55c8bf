// The coins that a lap has just paid.
import QtQuick
import style

View {
    width: row.width
    height: row.height
    animations: ({ CoinsGain: usual, CritCoinsGain: lucky })

    Row {
        id: row
        spacing: 3 * Theme.u
        opacity: 0
        transformOrigin: Item.Bottom
        Picture { name: "coin"; width: 20 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
        Heading { element: view.value; color: Theme.paper; style: Text.Outline; styleColor: Theme.ink; font.pixelSize: 22 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
    }
    component Rise: ParallelAnimation {
        property real size: 1
        NumberAnimation { target: row; property: "y"; from: 0; to: -52 * Theme.u; duration: 1050; easing.type: Easing.OutQuad }
        NumberAnimation { target: row; property: "scale"; from: 0.6 * size; to: size; duration: 260; easing.type: Easing.OutBack }
        SequentialAnimation {
            NumberAnimation { target: row; property: "opacity"; from: 0; to: 1; duration: 120 }
            PauseAnimation { duration: 550 }
            NumberAnimation { target: row; property: "opacity"; to: 0; duration: 380 }
        }
    }
    Rise { id: usual }
    Rise { id: lucky; size: 1.5 }
}
