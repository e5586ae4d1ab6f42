#include <gtest/gtest.h>

#include <boost/pfr/tuple_size.hpp>

#include "engine/json.h"
#include "records/clans/clan_records.h"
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
#include "rules/battles/game_state_info.h"
#include "rules/quests/attendance.h"
#include "rules/service_tables.h"
#include "rules/title_data.h"
#include "rules/towers/base_skill_data_asset.h"
#include "rules/towers/tower_records.h"
#include "rules/waves/dungeon_wave_info.h"
#include "rules/waves/formula_json.h"

namespace Viza {

/// A member forgotten in a description is never saved, and nobody notices. New records belong in this list.
template <class Record>
void ExpectAllMembersDescribed() {
  EXPECT_EQ(JsonTypeOf<Record>::fields.size(), boost::pfr::tuple_size_v<Record>) << typeid(Record).name();
}

template <class... Records>
void ExpectAllDescribed() {
  (ExpectAllMembersDescribed<Records>(), ...);
}

TEST(Records, DescribeAllTheirMembers) {
  ExpectAllDescribed<
      // rules
      KingTowerProto, VizaPrototype, TowerAttr, Deck, MirrorModeDeckInfo, AdditionalTowerInfo, GameStateInfo,
      ChestCurrency, ChestViza, ChestKingTower, Chest, TrophyReward, QuoriChest, RevaluatedTowerChance,
      RevaluatedChestItem, RevaluatedCountableChest, AddedTower, AddedKingTower, AddedResult, MailReward,
      Attendance,
      // title data
      ConstantsComboFactor, ConstantsComboIIFactor, ConstantsBoxerFactor, ConstantsCrossFactor,
      ConstantsDigitalFactor, ConstantsSolarWindFactor, ConstantsBoomerangFactor, ConstantsRailgunFactor,
      ConstantsReactorFactor, ConstantsRedCrossFactor, ConstantsSoulFactor, ConstantsLandmineFactor,
      ConstantsBlockFactor, ConstantsTyphoonFactor, ConstantsThermoFactor, ConstantsTeslaFactor,
      ConstantsSniperFactor, ConstantsLaserFactor, ConstantsInfernoFactor, ConstantsCircuitFactor,
      ConstantsArchitectFactor, ConstantsFloodFactor, ConstantsRebuilderFactor, ConstantsNinjaFactor,
      ConstantsBlizzardFactor, ConstantsSoloFactor, ConstantsLuckyFactor, ConstantsMagnetFactor,
      ConstantsBlenderFactor, ConstantsTowers, ConstantsTierUnlock, ConstantsGeneral, ConstantsBossFactor,
      ConstantsBoss, TitleData_ConstantsGrowthPopup, TitleDataDPS, TitleData_Constants, LocalizedText,
      SeasonTier, SeasonBanner, Season, LeaderboardGroupItem, LeaderboardGroup, LeaderboardSeason,
      Leaderboard, ImageNotice::Button, ImageNotice, Notice, QuestBase, QuestBundle, AchievementItem,
      Achievement, CurrencyP, TowerChance, KingTowerChance, ChestItem, QuoriChestItem, DailyDealChestP,
      DailyDealChestItem, GarageTrophyReward, CountableChest, GarageCommonPackage, GarageTierPackage,
      GarageSeasonPackage, SupportPackageTower, GarageSupportPackage, GarageLegendDeal, AdvertisementProduct,
      Misc_AmountPerTower, Misc_CoinShopCoins, Misc_SupportPolicy, GarageMisc, Garage, PriceAmount,
      RarityDistribution, RarityCount, AmountCost, GachaInfo, GachaChanceUpTowers, GachaChanceUpInfo,
      GachaLowChanceInfo, TitleData_Gacha, Dungeon_Prerequisite, Dungeon_Chapter, Dungeon_Dungeon,
      Dungeon_WeeklyDungeon, Dungeon,
      // waves, skills, tables of the services
      InstallGimmickInfo, InstallTowerInfo, DungeonWaveInfo, BaseSkillDataAsset, QuestTemplate,
      LargeAdBoxTemplate, QuestTemplates, MailTemplate, Promotions,
      // player data
      PlayerData_Player, ModeRecord, PlayerData_Settings, PlayerData_Validation, ForcedRevision, Validation,
      PlayerData_Overrides, PlayerData_Earned, PlayerData_PurchaseLimited, PlayerData_Purchase,
      PlayerAttendance, InventoryTicket, InventoryPremium, PlayerData_Season, PlayerSeasonResult,
      PlayerSeasonResetData, PlayerData_History, MailTarget, Mail, Inbox, LeaderboardPlayer, LeaderboardClan,
      PlayerData_Leaderboard, PlayerData_BattleArena, CountableString, PlayerData_Dungeon, CommonReward,
      PlayerData_DailyDeal, PlayerData_FreeDiamondDeal, LegendDeal, PlayerData_LegendDeal,
      PlayerData_EmoticonDeal, OncePackageDeal, TierPackageDeal, ExtraDeal, PlayerData_SpecialDeal,
      PlayerData_SupportDeal, BonusPromotion, PlayerData_BonusPromotion, HotDealUpgradePackage,
      PlayerData_HotDeal, IQuestData, QuestSet, PlayerData_QuestLargeAdBox, SevenDaysMission_MissionInfo,
      SevenDaysMission_MainRewardInfo, SevenDaysMission_MainReward, PlayerData_SevenDaysMission,
      UserGachaInfo, PlayerData_Gacha, PlayerData_Guidance, AdvertisementBuff, AdProductPurchaseInfo,
      PlayerData_InAppAd, ReadNoticeEntry, PlayerData_Notice, PlayerGameProgress, PlayerQuestSaga,
      PlayerAchievement,
      // clans
      ClanInfoObject, ClanMember, GetClanResponse, ClanManageUser, CreateClanArgs, ClanLeafletInfo,
      ClanListStartKey, GetClanListResponse>();
}

}  // namespace Viza
