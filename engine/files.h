// The files that come with the game, and those that it writes for itself.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Where something under assets/ lies: AssetPath("tables/Units.json").
std::string AssetPath(std::string_view name);
// The game's files are read from this folder from now on, and not from beside the sources.
void SetAssetFolder(std::string_view folder);

// Nothing when there is no such file.
std::optional<std::string> ReadFile(const std::string& path);

enum class FileAccess { Everybody = 0644, Owner = 0600 };
// Puts `text` in the place of what the file held. Whoever reads the file, also after a crash in the middle of this, finds
// the old text or the new one, never a part. Folders that are missing are made.
void ReplaceFile(const std::string& path, std::string_view text, FileAccess access = FileAccess::Everybody);

// Tells whether a text is still the one that was written.
std::uint64_t Checksum(std::string_view text);

// What must not get lost stands in two files, `path` and `path`.copy, each with its checksum.
void ReplaceBoth(const std::string& path, std::string_view text);
struct KeptText {
  std::string text;
  bool whole = false;  // else it is damaged, or was written before there were checksums
  bool both = false;   // the two files agree
};
// What ReplaceBoth wrote, from the file that is whole if there is one. Nothing when both are missing.
std::optional<KeptText> ReadEither(const std::string& path);

// A name for what is damaged and may be worth a look. It is free: what was kept earlier stays.
std::string NameAside(const std::string& path);
