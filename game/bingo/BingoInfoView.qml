import style

HelpPages {
    title: front.text("Ui.Bingo.Title")
}
