import style

HelpPages {
    title: front.text("Ui.Dice.Title")
}
