// A better machine: paid for with merges, which the server counts, and with coins, which the game keeps.
#include "engine/record/describe.h"
#include "game/core/app/feature.h"
#include "game/core/common/game_state.h"
#include "game/core/common/player_prefs_keys.h"
#include "game/core/economy/requests.h"
#include "game/core/save/save.h"
#include "game/core/unlocks/unlocks.h"
#include "game/core/windows/toast.h"
#include "game/penny_machine/penny_machine.h"

void SlotMachineUpgradeService::OnScopeStart() {
  price_ = BigInteger::Parse(Row().PriceGold);
  listens_ += signals_.On<SignalGetSlotMachineUpgradeData>(
      [this](const SignalGetSlotMachineUpgradeData& reply) { Take(reply.Value); });
  listens_ += signals_.On<SignalContentUnlocked>([this](const SignalContentUnlocked& open) {
    if (open.GameContent.Key == EGameContentType::SlotMachine && profile_.Has<Authorized>()) Ask();
  });
  listens_ += signals_.On<SignalMergeUnit>([this] {
    ++unreported_;
    Merges.Set(stored_ + unreported_);
    if (Merges.Get() == Row().MergeAmountToUpgrade) Report();
  });
  listens_ += timers_.Every(60, [this] { Report(); });
  listens_ += time_.NetworkTimeMM.OnChange([this](std::int64_t now_ms) {
    if (EndsMs.Get() && now_ms >= EndsMs.Get()) Finish();
  });
  systems_.Changed<CurrencyAmount>(balances_, "CurrencyAmountAddedSystem", [this](CurrencyEntity& balance) {
    if (balance.Get<CurrencyType>() == ECurrencyType::Soft) ShowReady();
  });
}

void SlotMachineUpgradeService::Ask() {
  server_.Send(GetSlotMachineUpgradeData{.maxUnitLevel = profile_.Get<MaxUnitLevel>()});
}

// One at a time, and what came meanwhile afterwards. What was told is told no more: neither now nor at the next start.
void SlotMachineUpgradeService::Report() {
  if (report_) return;
  report_ = server_.Send(SaveCountMergeUnits{.count = unreported_},
                         [this, told = unreported_](const SignalSaveCountMergeUnits& reply) {
                           report_ = {};
                           if (!reply.IsSuccess()) return;
                           unreported_ -= told;
                           if (told) requests_.Send(SaveGame{});
                           unreported_ ? Report() : Ask();
                         });
}

void SlotMachineUpgradeService::Take(const SlotMachineUpgradeDataValue& machine) {
  const SlotMachineUpgradeVo& row = settings_->GetSlotUpgradeByLevel(machine.currentLevel);
  const std::int64_t begun = std::stoll(machine.lastUpdateTimeMs);
  price_ = BigInteger::Parse(row.PriceGold);
  stored_ = machine.countMerge;
  Level.Set(machine.currentLevel);
  Merges.SetAndTell(stored_ + unreported_);  // also when the server only knows them now
  if (!finish_) EndsMs.Set(begun > 0 ? begun + row.UpgradeTimeSec * 1000LL : 0);
  if (machine.currentLevel >= kTopLevel) signals_.Fire(SignalSlotUpgrade{});
  ShowReady();
}

bool SlotMachineUpgradeService::IsReady() const {
  return !EndsMs.Get() && Level.Get() < kTopLevel && stored_ >= Row().MergeAmountToUpgrade;
}

// Who has never read how the machine works is invited, too.
void SlotMachineUpgradeService::ShowReady() {
  const bool ready = IsReady() && currencies_.Amount(ECurrencyType::Soft) >= price_;
  home_->SetSlotMachineNotification(ready || !preferences_.Has(PlayerPrefsKeys::SlotMachineTutorUpgradeNotify));
}

void SlotMachineUpgradeService::Start() {
  if (!IsReady() || start_) return;
  if (currencies_.Amount(ECurrencyType::Soft) < price_)
    return signals_.Fire(SignalGameplayNotification{"Ui.MagazineBuy", {}});
  start_ = server_.Ask(StartSlotMachineUpgrade{}, [this](const Replied<StartSlotMachineUpgrade>& reply) {
    start_ = {};
    if (reply.IsSuccess()) {
      currencies_.Substraction(CurrencyVo{ECurrencyType::Soft, price_});
      signals_.Fire(SignalSlotUpgrade{});
    }
    Ask();
  });
}

void SlotMachineUpgradeService::SkipTimer() {
  if (!EndsMs.Get() || finish_) return;
  listens_ += paying_.Buy({.Place = HardPlace{"slotspeedup"}, .Price = SkipPrice(), .IsStablePrice = true},
                          BuySpeedUp{}, [this](const Replied<BuySpeedUp>& reply) {
                            if (!reply.IsSuccess()) return;
                            server_.Send(GetMyBalancesWithRounding{});  // a minute may have passed on the way
                            Finish();
                          });
}

// The next level is the server's to tell.
void SlotMachineUpgradeService::Finish() {
  if (finish_) return;
  signals_.Fire(SignalOpenSlotMachineCongratulationPopUp{});
  finish_ = timers_.After(0.5, [this] {
    finish_ = {};
    EndsMs.Set(0);
    Ask();
  });
}

namespace {
struct MachineSave {
  int UnreportedMerges = 0;
};
}  // namespace
RECORD(MachineSave, UnreportedMerges)

namespace {
class MachineKeeper : public SavePart<MachineSave> {
  MachineSave Write() const override { return {machine_.Unreported()}; }
  void Restore(const MachineSave& save) override { machine_.SetUnreported(save.UnreportedMerges); }
  SlotMachineUpgradeService& machine_ = use;
};

const Feature kMachineSave{"penny machine save", nullptr,
                           [](Scope& game) { game.Bind<MachineKeeper>().As<ISavePart>(); }};
}  // namespace
