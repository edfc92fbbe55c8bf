// The progress of several accounts on one device.
#pragma once
#include <string>

#include "engine/device/preferences.h"

// Keeps what is about to be replaced, for the case that it is needed again: one save for each account.
void KeepAside(Preferences& preferences, const std::string& user, const std::string& save);
