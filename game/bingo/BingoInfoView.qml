import style

HelpPages {
    title: Front.text("Ui.Bingo.Title")
}
