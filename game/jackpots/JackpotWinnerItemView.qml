import QtQuick
import style

ListRow {
    picture: view.membership.picture
    title: view.nickname.text
    note: view.date.text
    written: true
    Heading { element: view.reward; anchors.verticalCenter: parent.verticalCenter }
    Picture { name: "zirn"; width: 26 * Theme.u; anchors.verticalCenter: parent.verticalCenter }
}
