#include <filesystem>
#include <fstream>
#include <set>

#include "engine/json.h"
#include "records/quests.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/dated_content.h"
#include "rules/player_types.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/service_tables.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"
#include "texts/texts.h"
#include "worlds/one_world.h"

namespace Viza {

namespace {

std::string ReadFile(const std::string& path) {
  std::ifstream file(path);
  EXPECT_TRUE(file) << path;
  return {std::istreambuf_iterator<char>(file), {}};
}

std::string Content(const std::string& name) {
  return ReadFile(std::string(ASSETS_SOURCE "/content/") + name);
}
std::string WaveFile(const std::string& name) {
  return ReadFile(std::string(ASSETS_BUILT "/content/waveInfo/") + name);
}

/// Readers ignore members that they don't know, so a misspelt one would go unnoticed.
void ExpectKnownMembers(const std::string& path, const JsonValue& text, const JsonValue& record) {
  if (const auto* object = std::get_if<JsonObject>(&text)) {
    const auto* known = std::get_if<JsonObject>(&record);
    for (const auto& [name, value] : object->members) {
      const JsonValue* member = known ? known->Find(name) : nullptr;
      if (member)
        ExpectKnownMembers(path + "." + name, value, *member);
      else
        ADD_FAILURE() << path << " has no member " << name;
    }
  } else if (const auto* list = std::get_if<JsonList>(&text)) {
    const auto& entries = std::get<JsonList>(record);
    ASSERT_EQ(list->size(), entries.size()) << path;
    for (std::size_t i = 0; i < list->size(); ++i)
      ExpectKnownMembers(path + "[" + std::to_string(i) + "]", (*list)[i], entries[i]);
  }
}

template <class T>
T ReadTable(const std::string& name) {
  const std::string text = Content(name);
  std::string problem;
  auto table = ReadJson<T>(text, &problem);
  EXPECT_EQ(problem, "") << name;
  if (!table) return {};
  ExpectKnownMembers(name, ParseJson(text).value, ToJson(*table));
  return std::move(*table);
}

}  // namespace

class ContentTest : public OneWorld {
 protected:
  ContentTest() {
    OrderedMap<std::string, std::string> texts;
    for (const auto& file : std::filesystem::directory_iterator(ASSETS_SOURCE "/content/titledata"))
      texts[file.path().stem()] = Content("titledata/" + file.path().filename().string());
    title.Deserialize(texts);
    const auto check = [&](std::string_view key, const JsonValue& record) {
      ASSERT_TRUE(texts.Contains(std::string(key))) << key;
      ExpectKnownMembers(std::string(key), ParseJson(texts[std::string(key)]).value, record);
    };
    check(TitleDataKey::Constants, ToJson(title.constants()));
    check(TitleDataKey::Season, ToJson(title.season()));
    check(TitleDataKey::Shop, ToJson(title.shop()));
    check(TitleDataKey::Garage, ToJson(title.garage()));
    check(TitleDataKey::QuestBundle, ToJson(title.questBundle()));
    check(TitleDataKey::AttendanceBundle, ToJson(title.attendanceBundle()));
    check(TitleDataKey::Achievement, ToJson(title.achievement()));
    check(TitleDataKey::Leaderboard, ToJson(title.leaderboard()));
    check(TitleDataKey::Notice, ToJson(title.notice()));
    check(TitleDataKey::Dungeon, ToJson(title.dungeon()));
    check(TitleDataKey::Gacha, ToJson(title.gacha()));
  }

  void ExpectReward(int id, const std::string& where) {
    EXPECT_NE(title.shop().Find(id), nullptr) << where << ": no reward " << id;
  }
  /// Quests and missions can only pay diamonds.
  void ExpectDiamonds(int id, const std::string& where) {
    const RewardItem* reward = title.shop().Find(id);
    EXPECT_TRUE(reward && reward->type == RewardType::Diamond) << where << ": reward " << id;
  }
  void ExpectChest(const std::string& id) {
    EXPECT_EQ(std::ranges::count(title.garage().chestItems, id, &ChestItem::id), 1) << id;
  }
  void ExpectRewards(const std::vector<MailReward>& rewards) {
    EXPECT_FALSE(rewards.empty());
    for (const MailReward& reward : rewards) {
      EXPECT_GT(reward.amount, 0);
      if (reward.type == RewardType::Chest) ExpectChest(reward.chestId);
    }
  }

  TitleData& title = TitleData::instance();
};

TEST_F(ContentTest, EveryRewardExistsOnce) {
  const Shop& shop = title.shop();
  EXPECT_EQ(shop.all.size(), shop.currencyRewards.size() + shop.vizaRewards.size() +
                                 shop.kingTowerRewards.size() + shop.chestRewards.size() +
                                 shop.emoticonRewards.size());
  for (const ChestReward& chest : shop.chestRewards)
    EXPECT_TRUE(ChestTypeHelper::IsChest(chest.type)) << chest.id;
  for (const SeasonTier& tier : title.season().tiers) {
    ExpectReward(tier.freeReward, tier.name);
    ExpectReward(tier.quoriReward, tier.name);
  }
  for (const MainQuest& quest : title.questBundle().mainQuests)
    ExpectReward(quest.rewardId, "main quest " + std::to_string(quest.id));
  for (const DailyQuestGroup& group : title.questBundle().DailyQuestGroups())
    for (const DailyQuest& quest : group.DailyQuests())
      ExpectReward(quest.RewardId(), "daily quest " + std::to_string(quest.id));
  for (const DailyQuestShopItem& item : title.questBundle().DailyQuestShopItemCatalog()->ShopItems())
    ExpectReward(item.RewardId(), "quest shop");
  for (const auto& [id, calendar] : title.attendanceBundle().AttendanceMap()) {
    EXPECT_TRUE(title.attendanceBundle().AttendanceMap().Contains(calendar.nextAttendanceId)) << id;
    EXPECT_LE(calendar.rewardIds.size(), 28U);
    for (const int reward : calendar.rewardIds) ExpectReward(reward, "calendar " + std::to_string(id));
  }
  for (const AchievementItem& item : title.achievement().achievements) {
    const std::string name(NameOf(item.type));
    EXPECT_EQ(title.achievement().Find(item.type), &item) << name << " is there twice";
    EXPECT_GT(item.increment, 0) << name;
    EXPECT_GT(item.Organized().size(), 5U) << name;
    for (const int reward : item.rewardIds) ExpectDiamonds(reward, name);
  }
}

/// Some kinds of goals have no text in any language.
TEST_F(ContentTest, EveryGoalHasWords) {
  for (const MainQuest& quest : title.questBundle().mainQuests)
    EXPECT_NE(Texts::questTypeToStringMap[quest.type], "") << "main quest " << quest.id;
  for (const AchievementItem& item : title.achievement().achievements)
    EXPECT_NE(Texts::achievementTypeToStringMap[item.type], "") << NameOf(item.type);
}

TEST_F(ContentTest, EveryChestExistsAndIsNeverEmpty) {
  const Garage& garage = title.garage();
  for (const ChestItem& chest : garage.chestItems) {
    const auto isCertain = [](const TowerChance& entry) {
      return entry.chance >= 100 || (!entry.lvChances.empty() && std::ranges::min(entry.lvChances) >= 100);
    };
    EXPECT_TRUE(std::ranges::any_of(chest.towers, isCertain) || chest.id == "dailyGift") << chest.id;
  }
  for (const auto& [type, name] : kValues<ChestType>) {
    if (type == ChestType::None || type >= ChestType::SeasonCommon) continue;
    const auto isOfType = [type = type](const ChestItem& chest) {
      return ChestTypeHelper::GetChestType(chest.id) == type;
    };
    EXPECT_TRUE(std::ranges::any_of(garage.chestItems, isOfType)) << name;
  }
  ASSERT_FALSE(garage.quoriChestItems.empty());
  EXPECT_EQ(garage.quoriChestItems[0].chestId, "card");  // its place on the screen
  for (const QuoriChestItem& offer : garage.quoriChestItems) ExpectChest(offer.chestId);
  std::set<int> steps;
  for (const GarageTrophyReward& step : garage.trophyRewards) {
    EXPECT_TRUE(steps.insert(step.trophy).second) << step.trophy;
    EXPECT_EQ(step.type == RewardType::Viza, step.towerType != VizaType::None) << step.trophy;
    EXPECT_EQ(step.type == RewardType::KingTower, step.kingTowerType != KingTowerType::None) << step.trophy;
    if (step.type == RewardType::Chest) ExpectChest(step.chestId);
  }
  const DailyDealChestItem& deals = garage.dailyDealChestItems;
  for (const auto* place : {&deals.first, &deals.normal, &deals.last}) {
    EXPECT_FALSE(place->empty());
    for (const DailyDealChestP& deal : *place) {
      if (!deal.chestId.empty()) ExpectChest(deal.chestId);
      if (!deal.chestItem.empty()) ExpectChest(deal.chestItem);
    }
  }
}

TEST_F(ContentTest, RanksAreRewarded) {
  const Leaderboard& board = title.leaderboard();
  const auto check = [&](const std::string& name, const std::vector<LeaderboardGroupItem>& bands) {
    EXPECT_FALSE(bands.empty()) << name;
    EXPECT_TRUE(std::ranges::is_sorted(bands, {}, &LeaderboardGroupItem::position)) << name;
    for (const LeaderboardGroupItem& band : bands) ExpectRewards(band.reward);
  };
  for (const LeaderboardGroup& group : board.group) check(group.group, group.reward);
  for (int tier = 1; tier <= 18; ++tier)
    EXPECT_FALSE(board.GetGroupReward("tr" + std::to_string(tier), 20).empty()) << tier;
  EXPECT_FALSE(board.GetGroupReward("default", 20).empty());
  check("season", board.season.reward);
  check("beginner_season", board.beginner_season.reward);
  for (const LeaderboardGroup& group : board.weekly) check(group.group, group.reward);
}

TEST_F(ContentTest, EveryDungeonHasItsWaves) {
  const Dungeon& dungeon = title.dungeon();
  const auto versions = ReadJson<OrderedMap<std::string, int>>(WaveFile("wave_info_hashcodes.json"));
  ASSERT_TRUE(versions);
  const auto check = [&](const auto& record) {
    const std::string text = WaveFile("wave_info_" + record.id + ".json");
    std::string problem;
    const auto waves = DungeonWaveInfo::FromJson(text, &problem);
    ASSERT_TRUE(waves) << record.id << ": " << problem;
    ExpectKnownMembers(record.id, ParseJson(text).value, ParseJson(waves->ToJson()).value);
    EXPECT_GT(versions->Find(record.id) ? *versions->Find(record.id) : 0, 0) << record.id;
    EXPECT_EQ(record.finalWave, waves->GetFinalWave()) << record.id;
    for (int wave = 1; wave <= record.finalWave; ++wave) {
      const WaveInfo info = waves->Get(wave, 0);
      EXPECT_GT(info.initialHP, wave > 1 ? waves->Get(wave - 1, 0).initialHP : 0) << record.id << " " << wave;
      EXPECT_GT(info.levelTime, 0.02f) << record.id;
      EXPECT_LE(waves->bosses.Contains(wave) ? waves->Bosses(wave).size() : 0, waves->bossScenarios->size());
    }
    std::set<std::pair<int, int>> places;
    const auto place = [&](const auto& thing) {
      EXPECT_TRUE(thing.i >= 0 && thing.i < Constants::vizaFieldRow && thing.j >= 0 &&
                  thing.j < Constants::vizaFieldColumn && places.insert({thing.i, thing.j}).second)
          << record.id << " " << thing.i << ", " << thing.j;
    };
    for (const InstallGimmickInfo& gimmick : waves->gimmickDrawing) {
      place(gimmick);
      if (gimmick.type == Gimmick::Types::SteelBlock)
        EXPECT_LT(gimmick.hp, Constants::maxDotCount) << record.id << ": no merge breaks it";
      using enum ItemTypes;
      for (const ItemTypes forOpponents : {Shuriken, Erase, Change, ChangeWithNSEW})
        EXPECT_NE(gimmick.itemType, forOpponents) << record.id << ": there is only a partner";
    }
    for (const InstallTowerInfo& tower : waves->towerDrawing) place(tower);
    const std::string& before = record.prerequisite.dungeonId;
    EXPECT_TRUE(before.empty() || std::ranges::count(dungeon.dungeons, before, &Dungeon_Dungeon::id) == 1)
        << before;
    ExpectRewards(record.rewards);
  };
  for (const Dungeon_Dungeon& record : dungeon.dungeons) {
    check(record);
    EXPECT_EQ(record.levelRewards.size(), static_cast<std::size_t>(Constants::MaxDungeonStageLevelCount));
    ExpectRewards(record.levelRewards);
  }
  const auto checkDated = [&](const Dungeon_WeeklyDungeon& record) {
    check(record);
    ExpectRewards(record.finalRewards);
    EXPECT_EQ(std::ranges::count(title.leaderboard().weekly, record.rewardId, &LeaderboardGroup::group), 1);
  };
  std::ranges::for_each(dungeon.weeklyDungeons, checkDated);
  std::ranges::for_each(dungeon.clanDungeons, checkDated);
  std::size_t inChapters = 0;
  for (const Dungeon_Chapter& chapter : dungeon.chapters) {
    ExpectRewards(chapter.rewards);
    for (const std::string& id : chapter.dungeonIds)
      inChapters += static_cast<std::size_t>(std::ranges::count(dungeon.dungeons, id, &Dungeon_Dungeon::id));
  }
  EXPECT_EQ(inChapters, dungeon.dungeons.size());
}

TEST_F(ContentTest, SomethingRunsAtAnyTime) {
  for (const int now : {1'700'000'000, 1'798'000'000, 2'100'000'000}) {
    World later({.dataFolder = {}, .virtualUtc = now});
    const World::Scope scope(later);
    Season season = title.season();
    DatedContent::Renew(season, now);
    EXPECT_TRUE(TimeHelper::OngoingUtcNow(season.StartDate(), season.EndDate())) << now;
    Dungeon dungeon = title.dungeon();
    DatedContent::Renew(dungeon, now);
    EXPECT_TRUE(dungeon.GetOngoingWeekly()) << now;
    EXPECT_TRUE(dungeon.GetOngoingClan()) << now;
  }
}

TEST_F(ContentTest, GachaChancesAddUp) {
  for (const GachaInfo* gacha : {&title.gacha().quorin, &title.gacha().platinum, &title.gacha().legendary}) {
    float sum = 0;
    for (const RarityDistribution& share : gacha->probDists) sum += share.p;
    EXPECT_FLOAT_EQ(sum, 1);
    EXPECT_EQ(gacha->costs.at(0).amount, 1);
  }
}

TEST_F(ContentTest, TheServicesHaveTheirTables) {
  const auto quests = ReadTable<QuestTemplates>("services/quests.json");
  for (const auto* pool : {&quests.daily, &quests.weekly}) {
    std::set<NewQuestType> types;
    for (const QuestTemplate& quest : *pool) {
      types.insert(quest.type);
      ExpectDiamonds(quest.rewardId, std::string(NameOf(quest.type)));
    }
    EXPECT_EQ(types.size(), kValues<NewQuestType>.size() - 1);
  }
  ExpectReward(quests.largeAdBox.rewardId, "large ad box");

  const auto missions = ReadTable<PlayerData_SevenDaysMission>("services/seven_days_mission.json");
  EXPECT_EQ(missions.daysTabList.size(), 7U);
  int points = 0;
  for (const auto& day : missions.daysTabList) {
    for (const SevenDaysMission_MissionInfo& mission : day) {
      points += mission.missionPoint;
      EXPECT_TRUE(ValueOf<SevenDaysMissionType>(mission.type)) << mission.type;
      ExpectDiamonds(mission.rewardId, "mission " + std::to_string(mission.id));
    }
  }
  EXPECT_EQ(points, missions.mainReward.maxStepPoint);
  for (const SevenDaysMission_MainRewardInfo& step : missions.mainReward.rewardList)
    ExpectReward(step.rewardId, "seven days");

  EXPECT_TRUE(ReadTable<Promotions>("services/promotions.json").onePlusOne.empty()) << "until one begins";

  const auto mails = ReadTable<OrderedMap<std::string, MailTemplate>>("services/mails.json");
  for (const auto& [name, mail] : mails) {
    EXPECT_EQ(mail.title.Size(), 10U) << name;
    EXPECT_EQ(mail.message.Size(), 10U) << name;
    EXPECT_TRUE(mail.message.Contains("en-US")) << name;
  }
}

TEST_F(ContentTest, TheContentServerHasItsFiles) {
  EXPECT_EQ(std::ranges::count(Content("version/version_info"), '\n'), 2);
  EXPECT_EQ(ParseJson(Content("mode/mode")).problem, "");
  for (const std::string& picture : title.season().banner.ToArray())
    EXPECT_TRUE(picture.empty() ||
                std::filesystem::exists(ASSETS_BUILT "/pictures/remote/" + picture + ".png"))
        << picture;
  const ParsedJson sealed = ParseJson(Content("SealedContents.json"));
  ASSERT_EQ(sealed.problem, "");
  std::set<int> games;
  for (const JsonValue& row : std::get<JsonList>(*std::get<JsonObject>(sealed.value).Find("data"))) {
    const auto& members = std::get<JsonObject>(row);
    EXPECT_TRUE(ValueOf<SealedContentsTypes>(members.Get<std::string>("Type")));
    EXPECT_TRUE(games.insert(members.Get<int>("GamePlayedToUnseal")).second)
        << "two features would open at once";
  }
}

}  // namespace Viza
