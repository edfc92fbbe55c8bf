import QtQuick
import style

PopUp {
    title: Front.text("Ui.TorvaneX.Title")
    close: view.close
    firm: true
    HarbourOffice {
        clerk: "card12"
    }
    Label {
        text: Front.text("Ui.TorvaneX.Text")
        width: parent.width
    }
    PushButton {
        element: view.visit
        text: Front.text("Ui.TorvaneX.Visit")
        look: "plain"
        width: parent.width
    }
    Field {
        element: view.link
        hint: Front.text("Ui.TorvaneX.Link")
    }
    PushButton {
        element: view.verify
        text: Front.text("Ui.TorvaneX.Verify")
        width: parent.width
    }
}
