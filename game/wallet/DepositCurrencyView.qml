import QtQuick
import style

View {
    id: pocket
    implicitHeight: words.height
    Pocket { id: words; amount: pocket.view.amountText; text: pocket.view.balanceNameText.text; width: parent.width }
}
