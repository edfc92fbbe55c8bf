import style

ListRow {
    picture: view.icon.picture
    title: view.name.text
    written: true
    progress: parseFloat(view.chance.text.replace(",", ".")) / 100
    Heading { element: view.chance; anchors.verticalCenter: parent.verticalCenter }
}
