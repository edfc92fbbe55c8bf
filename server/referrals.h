// Who invited whom.
#pragma once
#include "server/server.h"

// Refuses a second one, oneself, and two who would have invited each other.
void SetReferrer(Player& player, const std::string& referrer);
