import style

Label {
    property string days: ""
    text: front.text(days === "1" ? "Ui.Streak.InARow.One" : "Ui.Streak.InARow")
    soft: true
}
