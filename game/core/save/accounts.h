// The progress of several accounts on one device.
#pragma once
#include <string>

#include "engine/device/preferences.h"

// Keeps the save of an account that leaves the device, in case that it comes back: one save for each account.
bool IsKeptAside(const Preferences& preferences, const std::string& user);
void KeepAside(Preferences& preferences, const std::string& user, const std::string& save);
