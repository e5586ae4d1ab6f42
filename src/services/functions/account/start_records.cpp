#include "services/functions/account/start_records.h"

#include "engine/read_number.h"
#include "records/inbox.h"
#include "records/lobby_records.h"
#include "records/player_dungeon.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "rules/constants/lobby.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/title_data.h"
#include "rules/towers/tower_records.h"
#include "rules/towers/viza_type.h"
#include "services/functions/account/login_record.h"
#include "services/functions/season/season_change.h"
#include "services/functions/tickets.h"
#include "services/served_title_data.h"
#include "texts/languages.h"

namespace Viza {

static constexpr int kStartCoins = 1'000;
static constexpr int kStartDiamonds = 100;

static constexpr std::array kStartTowers{VizaType::Fire, VizaType::Frozen, VizaType::Wind, VizaType::Electric,
                                         VizaType::Soul};

std::optional<VimoLanguage> ParseLanguage(std::string_view number) {
  const auto language = static_cast<VimoLanguage>(ReadNumber<int>(number).value_or(-1));
  if (NameOf(language).empty()) return std::nullopt;
  return language;
}

static std::vector<InventoryViza> MakeStartTowers(int now) {
  std::vector<InventoryViza> towers;
  for (const VizaType type : kStartTowers) {
    InventoryViza& tower = towers.emplace_back();
    tower.VizaType = type;
    tower.ClassLevel = 1;
    tower.AcquiredAt = now;
    tower.Count = 1;
  }
  return towers;
}

static std::vector<InventoryKingTower> MakeStartKings() {
  InventoryKingTower king;
  king.KingType = KingTowerType::Frozen;
  king.ClassLevel = 1;
  king.Count = 1;
  return {king};
}

/// Returns the attendance record of a new player, with the calendar for new players.
static PlayerAttendance MakeStartAttendance() {
  for (const Attendance& calendar : TitleData::instance().attendanceBundle().attendances)
    if (calendar.type == AttendanceType::New) return {.attendanceId = calendar.id};
  return {};
}

void AddMissingRecords(FunctionCall& call, VimoLanguage language) {
  const auto add = [&](std::string_view key, const auto& record) {
    if (!call.account.ReadText(key)) call.account.Write(key, record);
  };
  add(PlayerDataKey::player, PlayerData_Player{.mode_records = "[]"});
  add(PlayerDataKey::dices, MakeStartTowers(call.now));
  add(PlayerDataKey::kingTowers, MakeStartKings());
  add(PlayerDataKey::decks,
      std::vector<Deck>(Constants::decksCount,
                        {KingTowerType::Frozen, {kStartTowers.begin(), kStartTowers.end()}}));
  add(PlayerDataKey::selectedDeck, 0);
  add(PlayerDataKey::settings, PlayerData_Settings{.language = static_cast<int>(language),
                                                   .push_notification = true,
                                                   .flag_code = std::string(GetLanguageInfo(language).flag)});
  add(PlayerDataKey::ticket, MakeStartTickets(call.now));
  add(PlayerDataKey::attendance, MakeStartAttendance());
  add(PlayerDataKey::season, MakeSeasonRecord());
  add(PlayerDataKey::earned, PlayerData_Earned{});
  add(PlayerDataKey::gameProgress, PlayerGameProgress{});
  add(PlayerDataKey::questSaga, PlayerQuestSaga{});
  add(PlayerDataKey::achievement, PlayerAchievement{});
  add(PlayerDataKey::guidance, PlayerData_Guidance{});
  add(PlayerDataKey::dungeon, PlayerData_Dungeon{});
  add(PlayerDataKey::gacha, PlayerData_Gacha{});
  add(PlayerDataKey::inAppAd, PlayerData_InAppAd{});
  add(PlayerDataKey::inbox, Inbox{});
  add(PlayerDataKey::history, std::vector<PlayerData_History>());
  add(PlayerDataKey::tower_infos, std::vector<AdditionalTowerInfo>());
  add(PlayerDataKey::emoticons, std::vector<Emoticon::Types>());
  add(PlayerDataKey::premium, InventoryPremium{});
  add(PlayerDataKey::purchase, PlayerData_Purchase{});
  call.account.Write(PlayerDataKey::validation, PlayerData_Validation{GetRequiredRecordVersion(call)});
}

void CreateDueDeals(FunctionCall& call) {
  for (const std::string_view check :
       {"checkDailyDeal", "checkFreeDiamondDeal", "checkLegendDeal", "checkEmoticonDeal", "updateHotDeal"})
    (*ServerFunctions::Find(check))(call, JsonObject());
}

void InitializeAccount(FunctionCall& call, VimoLanguage language) {
  AddMissingRecords(call, language);
  call.account.ChangeBalance(VirtualCurrencyKey::coin, kStartCoins);
  call.account.ChangeBalance(VirtualCurrencyKey::diamond, kStartDiamonds);
  CreateDueDeals(call);
  call.account.Write(PlayerDataKey::Register, call.now);
  // The very first day counts as a visit too.
  call.account.AddProgress(ProgressType::LoginDaily, 1);
  call.account.Write(kLoginRecordKey, LoginRecord{.lastLogin = call.now});
}

int GetRequiredRecordVersion(const FunctionCall& call) {
  const auto text = call.titleData.GetTexts().find("validation");
  if (text == call.titleData.GetTexts().end()) return 0;
  return ReadJson<Validation>(text->second).value_or(Validation{}).targetVersion;
}

}  // namespace Viza
