import style

HelpPages {
    title: Front.text("Ui.Dice.Title")
}
