#include "game/core/parameters/parameters.h"

#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/common/contexts.h"

RECORD(ParameterVo, type, operationType, value)
RECORD(DefaultParameterVo, Type, Add, Multiply)
TABLE(DefaultParameterVo, "DefaultParametersDatabase")
RECORD(CardBonusVo, Type, SkillIconKey)
TABLE(CardBonusVo, "BonuseStylesDatabase")

namespace {
// Makes 0.1 exactly a tenth, not the nearest number of single precision: prices are cut, and would lack a coin.
BigDecimal AsWritten(float value) { return Decimal::From(value); }
}  // namespace

ParameterService::ParameterService() {
  systems_.Start("InitializeParameterSystem", [this] {
    for (int type = 0; type < kParameterTypes; ++type) {
      const auto& start = defaults_.First(&DefaultParameterVo::Type, static_cast<EParameterType>(type),
                                          "[DefaultParametersDatabase] Not found default parameter with type: ");
      parameters_.Create()
          .Add<ParameterType>(start.Type)
          .Add<::Add>(AsWritten(start.Add))
          .Add<Multiplier>(AsWritten(start.Multiply));
    }
  });
}

ParameterEntity& ParameterService::Of(EParameterType type) {
  if (auto* entity = parameters_.Find<ParameterType>(type)) return *entity;
  throw std::out_of_range("[ParameterService] there is no parameter " + std::to_string(static_cast<int>(type)));
}

void ParameterService::Apply(const ParameterVo& change, int sign) {
  ParameterEntity& entity = Of(change.type);
  const BigDecimal value = AsWritten(change.value) * sign;
  switch (change.operationType) {
    case EOperationType::Multiply: entity.Replace<Multiplier>(entity.Get<Multiplier>() + value); return;
    case EOperationType::Add: entity.Replace<::Add>(entity.Get<::Add>() + value); return;
  }
  throw std::out_of_range("[ParameterService] no such operation");
}

void ParameterService::SetLocationMultiplier(int multiply) {
  Of(EParameterType::MapLocationIncomeEarning).Replace<Multiplier>(multiply);
}

namespace {
const Feature kParameters{"parameters",
                          [](Scope& project) {
                            BindContext<ParameterContext>(project, "ParameterEventSystems");
                            project.Bind<Table<DefaultParameterVo>>();
                            project.Bind<Table<CardBonusVo>>();
                            project.Bind<ParameterService>();
                          },
                          nullptr, -50};
}
