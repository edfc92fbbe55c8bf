import style

ListRow {
    picture: view.icon.picture
    title: view.amount.text
    note: view.points.text
    PushButton { element: view.button; implicitHeight: 48 * Theme.u; width: 104 * Theme.u }
}
