// What a desktop gives the game in place of a phone.
#pragma once
#include <string>

class Scope;

// `folder`: where the game keeps what must outlive the run. `opens_pages`: whether links open in the player's browser.
void BindDevices(Scope& project, const std::string& folder, bool opens_pages = true);
