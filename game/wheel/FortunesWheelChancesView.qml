import style

PopUp {
    title: Front.text("Ui.Wheel.Odds")
    close: view.close
    Odds {
        prizes: view.prizes
        ranked: false
    }
}
