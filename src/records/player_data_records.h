#pragma once
#include <optional>
#include <string>
#include <vector>

#include "records/deals.h"
#include "records/inbox.h"
#include "records/leaderboard_records.h"
#include "records/lobby_records.h"
#include "records/player_dungeon.h"
#include "records/player_history.h"
#include "records/player_records.h"
#include "records/player_season.h"
#include "records/progress.h"
#include "records/quests.h"
#include "records/ticket_advertisements.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// The player's data from the server, including changes that the client has made since, such as to decks and
/// settings. A record that was never received is empty, so that readers needn't check for it. Its type is
/// optional if readers must know whether it was received.
struct PlayerDataRecords {
  int coins = 0, diamonds = 0, ruby = 0;

  // From the account
  bool hasPlayerRecord = false;  // whether `player` was read
  PlayerData_Validation validation;
  PlayerData_Player player;
  std::vector<ModeRecord> modeRecords;
  std::vector<InventoryKingTower> kingTowers;
  std::vector<InventoryViza> normalTowers;
  std::vector<Deck> decks;
  int selectedDeck = 0;
  PlayerAchievement achievement;
  PlayerAttendance attendance;
  PlayerData_Season season;
  PlayerGameProgress gameProgress;
  PlayerQuestSaga questSaga;
  InventoryTicket ticket;
  TicketAdvertisements watchedTicketAds;
  InventoryPremium premium;
  std::optional<PlayerData_DailyDeal> dailyDeal;
  std::optional<PlayerData_FreeDiamondDeal> freeDiamondDeal;
  std::optional<PlayerData_HotDeal> hotDeal;
  std::optional<PlayerData_LegendDeal> legend_deal;
  PlayerData_EmoticonDeal emoticon_deal;
  PlayerData_Earned earned;
  std::vector<PlayerData_History> histories;
  Inbox inbox;
  PlayerData_Settings settings;
  PlayerData_Leaderboard leaderboard;
  PlayerData_Notice notice;
  std::vector<AdditionalTowerInfo> additionalTowerInfos;
  PlayerData_Dungeon dungeon;
  PlayerData_BattleArena battleArena;
  PlayerData_Purchase purchase;
  std::vector<Emoticon::Types> emoticonDeck;
  std::vector<Emoticon::Types> emoticons;
  PlayerData_InAppAd inAppAd;
  PlayerData_Gacha gacha;
  PlayerData_Guidance guidance;

  // Only from replies of server functions. Each session requests them again, as the player may have used
  // another machine in the meantime.
  std::optional<PlayerData_SpecialDeal> specialDeal;
  std::optional<PlayerData_SupportDeal> supportDeal;
  std::optional<PlayerData_BonusPromotion> bonus_promotion;
  std::optional<PlayerData_QuestDaily> quest_daily;
  std::optional<PlayerData_QuestWeekly> quest_weekly;
  std::optional<PlayerData_QuestLargeAdBox> quest_largeAdBox;
  std::optional<PlayerData_SevenDaysMission> sevenDaysMission;
  void ResetRecordsFromReplies() {
    const auto forget = [](auto&... records) { (records.reset(), ...); };
    forget(specialDeal, supportDeal, bonus_promotion, quest_daily, quest_weekly, quest_largeAdBox,
           sevenDaysMission);
  }

  // Calculated by PlayerDataHelper::UpdateChests
  std::vector<TrophyReward> trophyRewards;
  std::vector<QuoriChest> quoriChests;
  std::optional<QuoriChest> cardChest;
  // When the client last requested the inbox, in Unix seconds. 0 after the account was read.
  int lastInboxRefreshed = 0;
};

}  // namespace Viza
