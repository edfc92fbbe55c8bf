import style

Label {
    property string days: ""
    text: Front.text(days === "1" ? "Ui.Streak.InARow.One" : "Ui.Streak.InARow")
    soft: true
}
