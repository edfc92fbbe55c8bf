// Settings that the server alone decides on, by sections: leagues, boxes of the day, the chain of offers. As the game loads,
// each feature gets the rows of its own.
//
//   struct DailyBoxesValue { std::vector<DailyBoxesVo> dailyBoxesVos; };
//   RECORD(DailyBoxesValue, dailyBoxesVos)
//   TABLE(DailyBoxesValue, "DailyBoxes")                                        // names the section, too
//
//   project.Bind<ConfigSection<DailyBoxesValue>>().As<IConfigStrategy>();       // in the feature
//   const ConfigSection<DailyBoxesValue>& boxes_ = use;                         // boxes_.Rows()
//
//   const ServerSection<DailyBoxesValue> kBoxes;                                // on the server, from assets/tables/DailyBoxes.json
//
// Which sections the game asks for stands in assets/tables/ConfigSettingsDatabase.json.
#pragma once
#include "engine/record/table.h"

// A feature that needs more than the rows, for example a look at them as they arrive, derives from this.
class IConfigStrategy {
 public:
  virtual ~IConfigStrategy() = default;
  virtual std::string_view Section() const = 0;
  // An exception costs this section only. Not called for a section that the server left out.
  virtual void ProcessConfig(const Json& rows) = 0;
};

template <class Row>
class ConfigSection : public IConfigStrategy {
 public:
  // The rows that the server sent last; none before that.
  const std::vector<Row>& Rows() const { return rows_; }
  // The row of a section that has only one; an empty row until the server has sent it.
  const Row& One() const {
    static const Row kNone{};
    return rows_.empty() ? kNone : rows_.front();
  }

  std::string_view Section() const override { return TableOf<Row>::Name(); }
  void ProcessConfig(const Json& rows) override { rows_ = rows.As<std::vector<Row>>(); }

 private:
  std::vector<Row> rows_;
};
