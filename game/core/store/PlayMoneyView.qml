import QtQuick
import style

PopUp {
    title: view.product.text
    close: view.close
    paid: true
    picture: view.picture.picture

    Heading {
        text: view.price.text
        font.pixelSize: Theme.huge
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        text: Front.text("Store.PlayMoney")
        soft: true
        width: parent.width
        horizontalAlignment: Text.AlignHCenter
    }
    PushButton {
        element: view.pay
        text: Front.text("Store.Pay")
        width: parent.width
        height: Theme.touch + 10 * Theme.u
    }
}
