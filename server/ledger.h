// Everything that the server remembers: texts under a player and a key. A step is taken whole or not at all, also when the
// process is killed in the middle of it.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

class Ledger {
 public:
  // A damaged file is kept aside, as <file>.damaged, and what can still be read of it moves into a new one.
  explicit Ledger(const std::string& file);
  Ledger(const Ledger&) = delete;
  ~Ledger();

  std::optional<std::string> Get(std::string_view owner, std::string_view key) const;
  void Set(std::string_view owner, std::string_view key, std::string_view value);
  void Delete(std::string_view owner, std::string_view key);
  // Who has this value under this key.
  std::vector<std::string> Owners(std::string_view key, std::string_view value) const;
  // All who have this key, with their values.
  std::vector<std::pair<std::string, std::string>> Everybody(std::string_view key) const;

  // What `step` changed is kept when it returns, and undone when it throws.
  void Transaction(const std::function<void()>& step);

 private:
  void Open(const std::string& file);
  void Close();
  int Rescue(const std::string& damaged);
  void Run(const char* sql);
  sqlite3* db_ = nullptr;
  sqlite3_stmt *get_ = nullptr, *set_ = nullptr, *delete_ = nullptr, *owners_ = nullptr, *everybody_ = nullptr;
};
