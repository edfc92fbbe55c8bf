import QtQuick
import style

View {
    implicitHeight: sheet.implicitHeight
    Panel {
        id: sheet
        width: parent.width
        Row {
            width: parent.width
            Heading { text: front.text(view.which.value === 1 ? "Ui.Ranks.Friends" : "Ui.Ranks.Points"); width: parent.width - sum.width }
            Heading { id: sum; element: view.total; color: Theme.glass }
        }
        Label { text: front.text(view.which.value === 1 ? "Ui.Ranks.Friends.Text" : "Ui.Ranks.Points.Text"); width: parent.width; soft: true; font.pixelSize: Theme.small * 1.1 }
        RowList { element: view.steps }
    }
}
