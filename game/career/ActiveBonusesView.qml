import QtQuick
import style

View {
    implicitHeight: page.implicitHeight
    Column {
        id: page
        width: parent.width
        spacing: Theme.gap
        Speech { person: "card9"; text: front.text("Ui.ActiveBonuses.Checked"); sheet: Theme.inset; width: parent.width }
        RowList { element: view.bonuses }
    }
}
