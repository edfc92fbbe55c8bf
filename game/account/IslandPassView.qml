// The player's pass from the harbour office: a portrait, a name and the e-mail address.
import QtQuick
import style

View {
    id: pass
    readonly property var guest: view.guest.of
    readonly property var member: view.member.of
    implicitHeight: all.implicitHeight
    Column {
        id: all
        width: parent.width
        spacing: Theme.gap
        Rectangle {
            width: parent.width
            height: 108 * Theme.u
            radius: Theme.radius * 0.75
            color: Theme.sea
            Rectangle {
                id: photo
                x: 12 * Theme.u; y: x
                width: 84 * Theme.u; height: width
                radius: Theme.radius * 0.4
                color: Theme.sky
                Picture { element: pass.view.portrait; anchors { fill: parent; margins: 6 * Theme.u } }
            }
            Column {
                anchors { left: photo.right; leftMargin: 12 * Theme.u; right: parent.right; rightMargin: 12 * Theme.u; verticalCenter: parent.verticalCenter }
                spacing: 4 * Theme.u
                Item {
                    width: parent.width
                    height: 34 * Theme.u
                    Heading { id: name; text: pass.view.changeNicknameOpen.text; color: Theme.paper; width: Math.min(implicitWidth, parent.width - 30 * Theme.u); anchors.verticalCenter: parent.verticalCenter }
                    Picture { name: "pencil"; width: 22 * Theme.u; anchors { left: name.right; leftMargin: 8 * Theme.u; verticalCenter: parent.verticalCenter } }
                    TouchArea { anchors { fill: parent; margins: -6 * Theme.u } element: pass.view.changeNicknameOpen }
                }
                Label { element: pass.view.emailText; color: Theme.paper; width: parent.width; wrapMode: Text.NoWrap; font.pixelSize: Theme.small * 1.1 }
                Piece {
                    element: pass.view.leaderRankButton
                    width: place.x + place.implicitWidth
                    height: 24 * Theme.u
                    Picture { id: cup; name: "trophy"; width: 20 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
                    Label { id: place; x: cup.width + 6 * Theme.u; text: front.text("Ui.Pass.Place") + ": " + pass.view.leaderRank.text; color: Theme.paper; wrapMode: Text.NoWrap; font.pixelSize: Theme.small * 1.1; anchors.verticalCenter: parent.verticalCenter }
                    TouchArea { anchors { fill: parent; margins: -6 * Theme.u } element: pass.view.leaderRankButton }
                }
            }
        }
        PushButton { element: pass.view.statusButton; look: "plain"; width: parent.width }
        Column {
            visible: pass.view.guest.active
            width: parent.width
            spacing: Theme.gap
            Label { text: front.text("Ui.Pass.Guest.Text"); width: parent.width }
            Row {
                width: parent.width
                spacing: Theme.gap
                PushButton { element: pass.guest.registration; text: front.text("Ui.Account.SignUp"); width: (parent.width - Theme.gap) * 0.6 }
                PushButton { element: pass.guest.login; text: front.text("Ui.Account.LogIn"); look: "plain"; width: (parent.width - Theme.gap) * 0.4 }
            }
        }
        Row {
            visible: pass.view.member.active
            width: parent.width
            spacing: Theme.gap
            PushButton { element: pass.member.newPassword; text: front.text("Ui.NewPassword.Title"); look: "plain"; width: (parent.width - Theme.gap) / 2 }
            PushButton { element: pass.member.logOut; text: front.text("Ui.Pass.LogOut"); look: "plain"; width: (parent.width - Theme.gap) / 2 }
        }
        AccountLinks { element: pass.view.links }
    }
}
