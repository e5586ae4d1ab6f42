#include "engine/log.h"
#include "player/backend/play_fab_communicator.h"
#include "player/changes/player_cache.h"
#include "player/player_combined_info_cache.h"
#include "player/player_data.h"
#include "player/player_data_getter.h"
#include "player/player_data_helper.h"
#include "player/player_save_queue.h"
#include "records/player_keys.h"
#include "records/quests/attendance_helper.h"
#include "rules/constants/lobby.h"
#include "rules/title_data.h"

namespace Viza {

bool PlayerData::Populate(const PlayerCombinedInfoCache& info) {
  UserDataMap data = info.UserData;
  PlayerSaveQueue::instance()->ApplyUnsavedChangesTo(data);
  PlayerSaveQueue::instance()->SendIfIdle();  // sends changes that are still queued from an earlier sign-in
  Log("[PlayerData] start update");
  bool wasRead = false;
  const auto read = [&](std::string_view key, auto& record) {
    record = PlayerDataGetter::GetSafely<std::remove_reference_t<decltype(record)>>(data, key, &wasRead);
  };

  coins = info.GetCurrency(VirtualCurrencyKey::coin);
  diamonds = info.GetCurrency(VirtualCurrencyKey::diamond);
  ruby = info.GetCurrency(VirtualCurrencyKey::ruby);
  PlayFabCommunicator::SetOverrideRevision(data);
  read(PlayerDataKey::validation, validation);
  read(PlayerDataKey::player, player);
  hasPlayerRecord = wasRead;
  if (!hasPlayerRecord) {
    Log("[PlayerData] no player found");
    return false;
  }
  modeRecords = ReadJson<std::vector<ModeRecord>>(player.mode_records).value_or(std::vector<ModeRecord>());
  read(PlayerDataKey::kingTowers, kingTowers);
  read(PlayerDataKey::dices, normalTowers);
  read(PlayerDataKey::decks, decks);
  read(PlayerDataKey::achievement, achievement);
  read(PlayerDataKey::attendance, attendance);
  AttendanceHelper::FixCalendarPosition(attendance, TitleData::instance().attendanceBundle());
  read(PlayerDataKey::selectedDeck, selectedDeck);
  read(PlayerDataKey::season, season);
  read(PlayerDataKey::gameProgress, gameProgress);
  read(PlayerDataKey::questSaga, questSaga);
  read(PlayerDataKey::ticket, ticket);
  read(PlayerDataKey::ticketAds, watchedTicketAds);
  read(PlayerDataKey::premium, premium);
  UpdateDeal(data);
  read(PlayerDataKey::earned, earned);
  read(PlayerDataKey::history, histories);
  read(PlayerDataKey::inbox, inbox);
  lastInboxRefreshed = 0;

  PlayerDataHelper::UpdateChests(*this);

  read(PlayerDataKey::settings, settings);
  if (wasRead) LanguageChanged.Raise(Language());
  read(PlayerDataKey::leaderboard, leaderboard);
  read(PlayerDataKey::notice, notice);
  read(PlayerDataKey::tower_infos, additionalTowerInfos);
  read(PlayerDataKey::dungeon, dungeon);
  read(PlayerDataKey::battleArena, battleArena);
  read(PlayerDataKey::purchase, purchase);
  read(PlayerDataKey::emoticonDeck, emoticonDeck);
  read(PlayerDataKey::emoticons, emoticons);
  read(PlayerDataKey::inAppAd, inAppAd);
  inAppAd.ResetBuffActiveCount();
  inAppAd.ResetOldAdProductCounts();
  read(PlayerDataKey::gacha, gacha);
  if (!decks.empty() && decks.size() < Constants::decksCount) {
    decks.resize(Constants::decksCount, Deck(decks.front()));
    Save(PlayerDataKey::decks);
  }
  Log("[PlayerData] end update");
  read(PlayerDataKey::guidance, guidance);
  PlayerCache::instance().Reset();  // the loaded records replace the cached changes
  return true;
}

}  // namespace Viza
