#include "server/ledger.h"

#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>

namespace {
// A statement in use: its words bound, and free again at the end.
class Running {
 public:
  Running(sqlite3_stmt* statement, std::initializer_list<std::string_view> words) : statement_(statement) {
    int i = 0;
    for (const std::string_view word : words) {
      sqlite3_bind_text(statement, ++i, word.data(), static_cast<int>(word.size()), SQLITE_TRANSIENT);
    }
  }
  ~Running() {
    sqlite3_reset(statement_);
    sqlite3_clear_bindings(statement_);
  }
  // Whether there is a row.
  bool Step() {
    const int code = sqlite3_step(statement_);
    if (code == SQLITE_ROW) return true;
    if (code != SQLITE_DONE) throw std::runtime_error(sqlite3_errmsg(sqlite3_db_handle(statement_)));
    return false;
  }
  std::string Text(int column = 0) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return {text, static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
  }

 private:
  sqlite3_stmt* statement_;
};
}  // namespace

Ledger::Ledger(const std::string& file) {
  if (!file.empty() && std::filesystem::path(file).has_parent_path())
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &db_) != SQLITE_OK) {
    const std::string what = sqlite3_errmsg(db_);
    sqlite3_close(db_);
    throw std::runtime_error("the server's store: " + what);
  }
  sqlite3_busy_timeout(db_, 5000);
  Run("PRAGMA journal_mode=WAL");
  Run("PRAGMA synchronous=NORMAL");
  Run("CREATE TABLE IF NOT EXISTS data (owner TEXT, key TEXT, value TEXT, PRIMARY KEY (owner, key)) WITHOUT ROWID");
  Run("CREATE INDEX IF NOT EXISTS by_value ON data (key, value) WHERE length(value) < 200");
  get_ = Prepare("SELECT value FROM data WHERE owner = ? AND key = ?");
  set_ = Prepare("INSERT OR REPLACE INTO data VALUES (?, ?, ?)");
  delete_ = Prepare("DELETE FROM data WHERE owner = ? AND key = ?");
  owners_ = Prepare("SELECT owner FROM data WHERE key = ? AND value = ? AND length(value) < 200 ORDER BY owner");
  everybody_ = Prepare("SELECT owner, value FROM data WHERE key = ? AND length(value) < 200 ORDER BY owner");
}

Ledger::~Ledger() {
  for (auto* statement : {get_, set_, delete_, owners_, everybody_}) sqlite3_finalize(statement);
  sqlite3_close(db_);
}

sqlite3_stmt* Ledger::Prepare(const char* sql) {
  sqlite3_stmt* statement = nullptr;
  if (sqlite3_prepare_v3(db_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK)
    throw std::runtime_error(sqlite3_errmsg(db_));
  return statement;
}

void Ledger::Run(const char* sql) {
  if (sqlite3_exec(db_, sql, nullptr, nullptr, nullptr) != SQLITE_OK) throw std::runtime_error(sqlite3_errmsg(db_));
}

std::optional<std::string> Ledger::Get(std::string_view owner, std::string_view key) const {
  Running get(get_, {owner, key});
  if (!get.Step()) return {};
  return get.Text();
}

void Ledger::Set(std::string_view owner, std::string_view key, std::string_view value) {
  Running(set_, {owner, key, value}).Step();
}
void Ledger::Delete(std::string_view owner, std::string_view key) { Running(delete_, {owner, key}).Step(); }

std::vector<std::string> Ledger::Owners(std::string_view key, std::string_view value) const {
  std::vector<std::string> found;
  Running owners(owners_, {key, value});
  while (owners.Step()) found.push_back(owners.Text());
  return found;
}

std::vector<std::pair<std::string, std::string>> Ledger::Everybody(std::string_view key) const {
  std::vector<std::pair<std::string, std::string>> found;
  Running everybody(everybody_, {key});
  while (everybody.Step()) found.emplace_back(everybody.Text(0), everybody.Text(1));
  return found;
}

void Ledger::Transaction(const std::function<void()>& step) {
  Run("BEGIN IMMEDIATE");
  try {
    step();
    Run("COMMIT");
  } catch (...) {
    if (!sqlite3_get_autocommit(db_)) Run("ROLLBACK");  // a full disk has undone it already
    throw;
  }
}
