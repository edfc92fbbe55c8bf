import style

ListRow {
    picture: view.icon.picture
    title: view.name.text
    Heading { element: view.chance; anchors.verticalCenter: parent.verticalCenter }
}
