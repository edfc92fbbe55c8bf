#include "server/ledger.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <utility>

#include "engine/log.h"

namespace {
struct Damaged : std::runtime_error {
  using runtime_error::runtime_error;
};

[[noreturn]] void Fail(sqlite3* db) {
  const int code = sqlite3_errcode(db);
  const std::string what = "[Ledger] " + std::string(sqlite3_errmsg(db));
  if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw Damaged(what);
  throw std::runtime_error(what);
}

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
    if (code != SQLITE_DONE) Fail(sqlite3_db_handle(statement_));
    return false;
  }
  std::string Text(int column = 0) const {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, column));
    return {text, static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
  }

 private:
  sqlite3_stmt* statement_;
};

sqlite3* Opened(const std::string& file) {
  sqlite3* db = nullptr;
  // It names devices, which is all that a guest's account is guarded by: nobody else may read it.
  if (!file.empty()) {
    const int made = open(file.c_str(), O_CREAT | O_EXCL | O_RDWR | O_CLOEXEC, 0600);
    if (made >= 0) close(made);
    std::error_code none;
    std::filesystem::permissions(file, std::filesystem::perms(0600), none);
  }
  if (sqlite3_open(file.empty() ? ":memory:" : file.c_str(), &db) == SQLITE_OK) return db;
  const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> closes(db, &sqlite3_close);
  Fail(db);
}

sqlite3_stmt* Prepare(sqlite3* db, const char* sql) {
  sqlite3_stmt* statement = nullptr;
  if (sqlite3_prepare_v3(db, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK) Fail(db);
  return statement;
}

// Each row of an answer, until `row` returns false.
template <class F>
void Each(sqlite3* db, const char* sql, F row) {
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> statement(Prepare(db, sql), &sqlite3_finalize);
  Running rows(statement.get(), {});
  while (rows.Step() && row(rows)) {
  }
}
}  // namespace

Ledger::Ledger(const std::string& file) {
  if (!file.empty() && std::filesystem::path(file).has_parent_path())
    std::filesystem::create_directories(std::filesystem::path(file).parent_path());
  try {
    Open(file);
  } catch (const Damaged&) {
    const std::string aside = file + ".damaged";
    for (const char* part : {"", "-wal", "-shm"}) {
      std::filesystem::remove(aside + part);
      if (std::filesystem::exists(file + part)) std::filesystem::rename(file + part, aside + part);
    }
    Open(file);
    LogError("[Ledger] a damaged store is kept as " + aside + "; " + std::to_string(Rescue(aside)) +
             " entries of it could still be read");
  }
}

Ledger::~Ledger() { Close(); }

void Ledger::Open(const std::string& file) try {
  db_ = Opened(file);
  sqlite3_busy_timeout(db_, 5000);
  Run("PRAGMA journal_mode=WAL");
  Each(db_, "PRAGMA quick_check(1)", [](const Running& found) {
    if (found.Text() != "ok") throw Damaged(found.Text());
    return true;
  });
  Run("PRAGMA synchronous=NORMAL");
  Run("CREATE TABLE IF NOT EXISTS data (owner TEXT, key TEXT, value TEXT, PRIMARY KEY (owner, key)) WITHOUT ROWID");
  Run("CREATE INDEX IF NOT EXISTS by_value ON data (key, value) WHERE length(value) < 200");
  get_ = Prepare(db_, "SELECT value FROM data WHERE owner = ? AND key = ?");
  set_ = Prepare(db_, "INSERT OR REPLACE INTO data VALUES (?, ?, ?)");
  delete_ = Prepare(db_, "DELETE FROM data WHERE owner = ? AND key = ?");
  owners_ = Prepare(db_, "SELECT owner FROM data WHERE key = ? AND value = ? AND length(value) < 200 ORDER BY owner");
  everybody_ = Prepare(db_, "SELECT owner, value FROM data WHERE key = ? AND length(value) < 200 ORDER BY owner");
} catch (...) {
  Close();
  throw;
}

void Ledger::Close() {
  for (auto** statement : {&get_, &set_, &delete_, &owners_, &everybody_})
    sqlite3_finalize(std::exchange(*statement, nullptr));
  sqlite3_close(std::exchange(db_, nullptr));
}

// From the first entry on, and from the last one back, until the damage. Returns how many there were.
int Ledger::Rescue(const std::string& damaged) {
  int count = 0;
  const auto copy = [&](const Running& row) {
    if (Get(row.Text(0), row.Text(1))) return false;
    Set(row.Text(0), row.Text(1), row.Text(2));
    return ++count > 0;
  };
  const bool done = Guarded("Ledger", [&] {
    const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> old(Opened(damaged), &sqlite3_close);
    Transaction([&] {
      for (const char* rows : {"SELECT owner, key, value FROM data ORDER BY owner, key",
                               "SELECT owner, key, value FROM data ORDER BY owner DESC, key DESC"}) {
        try {
          Each(old.get(), rows, copy);
        } catch (const Damaged&) {  // as far as it goes
        }
      }
    });
  });
  return done ? count : 0;
}

void Ledger::Run(const char* sql) {
  if (sqlite3_exec(db_, sql, nullptr, nullptr, nullptr) != SQLITE_OK) Fail(db_);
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
