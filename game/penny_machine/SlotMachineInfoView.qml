import style

HelpPages { title: front.text("Ui.PennyMachine.Title") }
