// The files that come with the game, and those that it writes for itself.
#pragma once
#include <optional>
#include <string>
#include <string_view>

// Where something under assets/ lies: AssetPath("tables/Units.json").
std::string AssetPath(std::string_view name);
// From now on they lie in this folder and not beside the code that was built.
void SetAssetFolder(std::string_view folder);

// Nothing when there is no such file.
std::optional<std::string> ReadFile(const std::string& path);

enum class FileAccess { Everybody = 0644, Owner = 0600 };
// Puts `text` in the place of what the file held. Whoever reads the file, also after a crash in the middle of this, finds
// the old text or the new one, never a part. Folders that are missing are made.
void ReplaceFile(const std::string& path, std::string_view text, FileAccess access = FileAccess::Everybody);
