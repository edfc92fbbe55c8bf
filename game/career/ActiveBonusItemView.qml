import style

ListRow {
    readonly property bool helps: !/^([+-]?0\s*%?|x1)$/.test(view.value.text)  // a bonus without an effect is pale
    picture: view.icon.picture
    title: view.title.text
    written: true
    opacity: helps ? 1 : 0.45
    implicitHeight: 60 * Theme.u
    Heading { element: view.value; color: helps ? Theme.sea : Theme.soft }
}
