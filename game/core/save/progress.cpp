#include "game/core/save/progress.h"

#include "game/board/rules.h"
#include "game/core/app/feature.h"
#include "game/core/app/signals.h"
#include "game/core/common/player_prefs_keys.h"
#include "game/core/economy/balances.h"
#include "game/runway/runway.h"
#include "game/shop/unit_shop.h"

std::int64_t ExtractClientSaveTime(const std::string& json) {
  try {
    const Json time = Json::Parse(json)["ClientSaveTimeS"];
    return time ? time.Integer() : 0;
  } catch (const std::exception&) {
    return 0;
  }
}

const std::string& ChooseNewestProgressJson(const std::string& local, const std::string& server, bool prefer_server) {
  if (local.empty() || server.empty()) return local.empty() ? server : local;
  const std::int64_t here = ExtractClientSaveTime(local), there = ExtractClientSaveTime(server);
  return (here > 0 || there > 0 ? here < there : prefer_server) ? server : local;
}

std::shared_ptr<PlayerMigratable> LoadSaveProcess::Read(const std::string& json) const {
  const Migrations migrations(kPlayerSaveVersion, PlayerSaveMigrations(*bonuses_, time_, hangars_));
  auto save = std::make_shared<PlayerMigratable>();
  return Guarded("LoadSaveProcess", [&] { ReadJson(migrations.Apply(json), *save); }) ? save : nullptr;
}

void LoadSaveProcess::Do() {
  Ask(RetrieveProgress{}, [this](const RetrieveProgressValue& server) {
    Load(server);
    tutorials_.Load(server.tutorialProgress);
    Complete();
  });
}

// A copy that can't be read is kept aside, for the next save takes its place; the other one serves. The device's own is
// looked at in any case: half a text doesn't know its time, and counts as the older one.
void LoadSaveProcess::Load(const RetrieveProgressValue& server) {
  const auto local = preferences_.Get<std::string>(PlayerPrefsKeys::DataProfile);
  const std::string& newer = ChooseNewestProgressJson(local, server.userProgress, server.isRemoteSave);
  const std::string& older = &newer == &local ? server.userProgress : local;
  std::shared_ptr<PlayerMigratable> found;
  for (const std::string* copy : {&newer, &older}) {
    if (copy->empty() || (found && copy != &local)) continue;
    auto save = Read(*copy);
    if (!save)
      preferences_.Set(copy == &local ? PlayerPrefsKeys::DamagedProfile : PlayerPrefsKeys::DamagedServerProfile, *copy);
    if (found || !save) continue;
    found = std::move(save);
    if (copy == &newer && *copy == local) server_.Send(SaveUsersProgress{.dataObject = local});
  }
  if (found) holder_.Replace<LoadedProgress>(std::move(found));
}

struct ProgressSaveService::Live {
  HangarsService& hangars = use;
  HangarContext& slots = use;
  ItemService& items = use;
  ItemContext& all_items = use;
  BoxService& boxes = use;
  WorkingUnitService& working = use;
  UnitShopContext& shop_items = use;
  CurrencyService& currencies = use;
  PlayerProfileContext& profile = use;
  const Table<GameSettingVo>& settings = use;

  // Not one that was merged or opened in this very frame, and is about to go.
  bool Stands(const ItemEntity& item) const {
    const HangarEntity* slot = slots.Find<HangarUid>(item.Get<HangarUid>());
    return slot && slot->Has<ItemUid>() && slot->Get<ItemUid>() == item.Get<ItemUid>();
  }
  PlayerMigratable Write() const;
  void Restore(const PlayerMigratable& save) const;
};

PlayerMigratable ProgressSaveService::Live::Write() const {
  PlayerMigratable save;
  save.Version = kPlayerSaveVersion;
  save.Level = profile.Get<PlayerLevel>();
  save.LocationLevel = profile.Get<LocationLevel>();
  save.MaxUnitLevel = profile.Get<MaxUnitLevel>();
  save.Experience = profile.Get<PlayerExperience>().ToString();
  save.TotalEarningSoftCurrency = profile.Get<TotalEarningSoftCurrency>().ToString();
  for (const HangarEntity* slot : hangars.OfType(EHangarType::Common)) {
    save.Hangars.push_back({slot->Get<HangarUid>(), slot->Has<ItemUid>() ? slot->Get<ItemUid>() : Uid::Empty});
  }
  for (const ItemEntity* unit : items.Units()) {
    if (Stands(*unit)) save.Units.push_back({unit->Get<ItemUid>(), unit->Get<UnitModelId>()});
  }
  const auto box_state = [](const ItemEntity& box) {
    return BoxState{box.Get<ItemUid>(), box.Get<UnitModelId>(), box.Get<BoxType>()};
  };
  for (const ItemEntity* box : items.HangarBoxes()) {
    if (Stands(*box)) save.Boxs.push_back(box_state(*box));
  }
  for (const ItemEntity& box : items.QueuedBoxes()) {
    if (static_cast<int>(save.BoxsQueue.size()) >= settings->BoxQueueSaveLimit) break;
    save.BoxsQueue.push_back(box_state(box));
  }
  for (const WorkingUnitEntity& unit : working.Runners())
    save.WorkingUnits.push_back({unit.Get<UnitUid>(), unit.Get<Progress>()});
  for (const UnitShopEntity& item : shop_items.With<Id, BoughtCount, Bought>()) {
    save.BuyedItems.push_back({item.Get<Id>(), item.Get<BoughtCount>()});
  }
  save.Currencies = {CurrencyVo{ECurrencyType::Soft, currencies.Amount(ECurrencyType::Soft)}.Serialize()};
  return save;
}

// In this order, for a slot names its item, and a runner its unit. A row that makes no sense costs the player that row only.
void ProgressSaveService::Live::Restore(const PlayerMigratable& save) const {
  const auto each = [](const auto& rows, auto act) {
    for (const auto& row : rows) Guarded("PlayerProfileInitializer", [&] { act(row); });
  };
  const auto whole = [](const std::string& text) { return BigInteger::Parse(text.substr(0, text.find('.'))); };
  Guarded("PlayerProfileInitializer", [&] { profile.Replace<PlayerExperience>(whole(save.Experience)); });
  Guarded("PlayerProfileInitializer",
          [&] { profile.Replace<TotalEarningSoftCurrency>(whole(save.TotalEarningSoftCurrency)); });
  profile.Replace<PlayerLevel>(save.Level);
  profile.Replace<MaxUnitLevel>(save.MaxUnitLevel);

  each(save.Units, [&](const UnitState& unit) { items.CreateUnitById(unit.Id, unit.Uid); });
  each(save.Boxs, [&](const BoxState& box) { items.CreateBox(box.Id, box.TypeBox, box.Uid); });
  each(save.Hangars, [&](const HangarState& slot) {
    if (slot.Uid == Uid::Empty) return;
    const ItemEntity* item = all_items.Find<ItemUid>(slot.ItemId);
    if (slot.ItemId == Uid::Empty || (item && item->Has<HangarUid>())) {  // nobody stands in two slots
      hangars.CreateHangar(slot.Uid, EHangarType::Common);
    } else {
      hangars.CreateHangar(slot.Uid, EHangarType::Common, slot.ItemId, EItemAdditionType::None);
    }
  });
  // What stood in no slot of the board, staked in a game for instance, comes back to it.
  for (ItemEntity* item : all_items.With<ItemUid, Not<HangarUid>>().Copy()) {
    if (HangarEntity* free = hangars.FindFreeDefaultHangar()) {
      hangars.Occupy(*free, *item, EItemAdditionType::None);
    } else {
      boxes.CreateBoxForQueue(item->Get<UnitModelId>(), EBoxType::Store);
      item->Set<Destroyed>(true);
    }
  }
  each(save.BoxsQueue, [&](const BoxState& box) { boxes.CreateBoxForQueue(box.Id, box.TypeBox); });
  each(save.WorkingUnits, [&](const WorkingUnitState& unit) { working.CreateWorkingUnit(unit.Uid, unit.Progress); });
  each(save.BuyedItems, [&](const BoughtItemState& bought) {
    if (UnitShopEntity* item = shop_items.Find<Id>(bought.Id)) item->Replace<BoughtCount>(bought.Count);
  });
  each(save.Currencies, [&](const CurrencyState& money) {
    if (money.Type == ECurrencyType::Soft) currencies.SetCurrency(money.Type, BigInteger::Parse(money.Value));
  });
}

ProgressSaveService::ProgressSaveService() : live_(Scope::Current().New<Live>()) {
  Systems& systems = use;
  systems.Start("GameHolderInitializeSystem", [this] {
    if (holder_.Has<LoadedProgress>()) live_->Restore(*holder_.Get<LoadedProgress>());
    complete_ = true;
  });
}
ProgressSaveService::~ProgressSaveService() = default;

void ProgressSaveService::OnScopeStart() {
  until_local_ = settings_->GameSaveFrequency;
  until_server_ = server_settings_->ProgressSaveFrequency;
  listens_ += timers_.Every(1, [this] { Second(); });
  listens_ += signals_.On<SignalApplicationPause>([this] { MakeSaves(); });
  listens_ += signals_.On<SignalUseSkill>([this] { Save(false); });
}

void ProgressSaveService::Second() {
  if (--until_server_ < 1) {
    until_server_ = server_settings_->ProgressSaveFrequency;
    Save(true);
  }
  if (--until_local_ < 1) {
    until_local_ = settings_->GameSaveFrequency;
    Save(false);
  }
}

void ProgressSaveService::MakeSaves() {
  until_server_ = server_settings_->ProgressSaveFrequency;
  until_local_ = settings_->GameSaveFrequency;
  Save(true);
}

// Never before the board is complete, and never a moment that is not the player's own: a lesson, or a boss's platforms.
void ProgressSaveService::Save(bool to_server) {
  if (!complete_ || !game_.Has<GameState>() || game_.Get<GameState>() != EGameState::Game ||
      tutorials_.Has<TutorialActive>())
    return;
  if (profile_.Get<MaxUnitLevel>() < 2 || profile_.Get<PlayerLevel>() < 2) {
    return LogInfo("[ProgressSaveService] Too low level for save!");
  }
  PlayerMigratable save = live_->Write();
  if (holder_.Has<LoadedProgress>()) {  // nobody changes these yet: they stay as they came
    save.Skills = holder_.Get<LoadedProgress>()->Skills;
    save.ActiveCoaches = holder_.Get<LoadedProgress>()->ActiveCoaches;
  }
  save.ClientSaveTimeS = time_.IsKnown() ? time_.NetworkTimeS.Get() : clock_.UtcMs() / 1000;
  const std::string text = ToJson(save);
  if (to_server) server_.Send(SaveUsersProgress{.dataObject = text});
  preferences_.Set(PlayerPrefsKeys::DataProfile, text);
  preferences_.Save();
}

namespace {
const Feature kSave{"save", [](Scope& project) { project.Bind<LoadSaveProcess>().As<IProcess>(); },
                    [](Scope& game) { game.Bind<ProgressSaveService>(); }};
}  // namespace
