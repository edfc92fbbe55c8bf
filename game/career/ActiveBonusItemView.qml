import style

ListRow {
    readonly property bool helps: !/^([+-]?0\s*%?|x1)$/.test(view.value.text)  // a bonus without an effect is pale
    picture: view.icon.picture
    title: view.title.text
    note: view.source.text
    written: true
    opacity: helps ? 1 : 0.65
    implicitHeight: 47 * Theme.u
    Heading { element: view.value; color: helps ? Theme.sea : Theme.soft }
}
