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

// One that wants more than the rows, a look at them as they arrive, say, derives from this.
class IConfigStrategy {
 public:
  virtual ~IConfigStrategy() = default;
  virtual std::string_view Section() const = 0;
  // What it throws costs this section only. Isn't called for a section that the server left out.
  virtual void ProcessConfig(const Json& rows) = 0;
};

template <class Row>
class ConfigSection : public IConfigStrategy {
 public:
  // As the server said last; none until it has said any.
  const std::vector<Row>& Rows() const { return rows_; }
  // Of a section that is one row; an empty one until the server has said it.
  const Row& One() const {
    static const Row kNone{};
    return rows_.empty() ? kNone : rows_.front();
  }

  std::string_view Section() const override { return TableOf<Row>::Name(); }
  void ProcessConfig(const Json& rows) override { rows_ = rows.As<std::vector<Row>>(); }

 private:
  std::vector<Row> rows_;
};
