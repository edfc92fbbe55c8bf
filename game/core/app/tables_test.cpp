#include <gtest/gtest.h>

#include <filesystem>

#include "engine/files.h"
#include "engine/record/table.h"

// Every table that a feature uses, and what tables must agree on: TABLE and TABLE_CHECK beside the feature's code.
TEST(Tables, HoldWhatTheGameReliesOn) {
  const json::NoStrangers strict;  // also in texts that a table holds
  for (const TableCheck& check : TableCheck::All()) {
    SCOPED_TRACE(check.name);
    try {
      check.run();
    } catch (const std::exception& error) {
      ADD_FAILURE() << check.name << ": " << error.what();
    }
  }
}

TEST(Tables, AreJson) {
  if (!std::filesystem::exists(AssetPath("tables"))) return;
  for (const auto& file : std::filesystem::directory_iterator(AssetPath("tables"))) {
    EXPECT_NO_THROW(Json::Parse(ReadFile(file.path()).value())) << file.path();
  }
}
