// Settings that people edit: assets/tables/<name>.json holds the rows.
//
//   struct LocationVo { static constexpr std::string_view kTable = "LevelLocationsDatabase"; int Id = 0; ... };
//   project.Bind<Table<LocationVo>>();
//   locations_.First(&LocationVo::Id, 3, "[LevelLocationsDatabase] Model not found id: ")
//
// A row missing from our own tables is an error, which the tests find: they load every table that the game uses.
#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/json.h"

// Every table that some code of this program uses: its name, and how to load it to see whether it is sound.
struct KnownTable {
  std::string_view name;
  void (*load)();
};
std::vector<KnownTable>& KnownTables();

std::string TableText(std::string_view name);
[[noreturn]] void NoRow(std::string_view message, const std::string& key);

template <class Row>
class Table {
 public:
  // Reads the table's file.
  Table() : Table(FromText(TableText(Row::kTable))) { (void)kKnown; }
  explicit Table(std::vector<Row> rows) : rows_(std::move(rows)) {}
  static Table FromText(std::string_view text) {
    const Json json = Json::Parse(text);
    if (json.Is() != Json::Kind::Record) return Table(json.As<std::vector<Row>>());
    return Table({json.As<Row>()});  // a table of one row may stand without brackets
  }

  const std::vector<Row>& Rows() const { return rows_; }
  // For tables with a single row of settings.
  const Row& One() const { return rows_.at(0); }
  // What the server sends takes the place of the whole table. References to old rows end here.
  void Replace(std::vector<Row> rows) { rows_ = std::move(rows); }

  // The first row whose field has this value, or nullptr.
  template <class F, class K>
  const Row* Find(F Row::*field, const K& key) const {
    const auto at = std::find_if(rows_.begin(), rows_.end(), [&](const Row& row) { return row.*field == key; });
    return at == rows_.end() ? nullptr : &*at;
  }
  // The same, where a missing row is an error: `message` followed by the value.
  template <class F, class K>
  const Row& First(F Row::*field, const K& key, std::string_view message) const {
    if (const Row* row = Find(field, key)) return *row;
    NoRow(message, ToJson(static_cast<F>(key)));
  }

 private:
  static inline const bool kKnown = (KnownTables().push_back({Row::kTable, [] { Table(); }}), true);
  std::vector<Row> rows_;
};
