// The game as the desktop sees it: there is one for each folder, and it ends well however it is ended.
#pragma once
#include <string>

// False when another game plays in this folder: it would save its own board over this one's. That one comes to the front.
bool IsFirstIn(const std::string& folder);
// Brings this game to the front itself: a reminder was tapped.
void CallGame();
// Whether the game was to come to the front since this was last asked.
bool WasCalled();
// Whether somebody ends the game: by Ctrl-C, by closing its terminal, by ending the desktop's session.
bool HasToEnd();
