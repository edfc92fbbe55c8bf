import style

HelpPages {
    title: Front.text("Ui.SlotMachine.Title")
}
