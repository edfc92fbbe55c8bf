JoinSheet { key: "Ui.TwitterAd."; picture: "card12" }
