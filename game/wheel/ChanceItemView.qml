import style

ListRow { picture: view.icon.picture; title: view.name.text; note: view.chance.text }
