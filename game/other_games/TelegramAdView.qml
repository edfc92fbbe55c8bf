JoinSheet { key: "Ui.TelegramAd."; picture: "card2" }
