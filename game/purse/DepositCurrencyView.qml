import QtQuick
import style

View {
    id: pocket
    PocketPicture { picture: pocket.view.picture.picture; amount: pocket.view.amountText; text: pocket.view.balanceNameText.text; anchors.fill: parent }
}
