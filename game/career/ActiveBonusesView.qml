import style

View {
    implicitHeight: bonuses.implicitHeight
    RowList { id: bonuses; element: view.bonuses }
}
