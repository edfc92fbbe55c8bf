import style

ListRow {
    picture: view.icon.picture
    title: view.title.text
    Heading { element: view.value; color: Theme.sea }
}
