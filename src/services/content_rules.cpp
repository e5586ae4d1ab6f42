#include "services/content_rules.h"

#include <algorithm>

#include "rules/constants/board.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"
#include "services/functions/mail/mails.h"
#include "services/service_tables.h"

namespace Viza {
namespace {

class Review {
 public:
  explicit Review(const TitleData& titleData) : title(titleData) {}

  void Garage();
  void Gacha(const GachaInfo& gacha, const std::string& file);
  void Quests();
  void Goals(const ServiceTables& tables);
  void Season();
  void Ranks();
  void Dungeons(const WavesOf& wavesOf);
  void Mails(const ServiceTables& tables);

  std::vector<std::string> mistakes;

 private:
  void Expect(bool holds, const std::string& place, const std::string& expected) {
    if (!holds) mistakes.push_back(place + ": expected " + expected);
  }
  /// What it costs, or how much is wanted.
  void ExpectSome(int amount, const std::string& place) { Expect(amount > 0, place, "more than 0"); }

  /// Calls for each entry of a list, with its place. Without any, something is missing.
  template <class List, class Use>
  void ForAll(const List& list, const std::string& place, const Use& use) {
    Expect(!list.empty(), place, "at least one entry");
    for (std::size_t i = 0; i < list.size(); ++i) use(list[i], place + "." + std::to_string(i));
  }

  void ExpectReward(int id, const std::string& place) {
    Expect(title.shop().Find(id), place, "the id of a reward in shop.json, not " + std::to_string(id));
  }
  /// Most goals can only pay diamonds.
  void ExpectDiamonds(int id, const std::string& place) {
    const RewardItem* reward = title.shop().Find(id);
    Expect(reward && reward->type == RewardType::Diamond, place,
           "the id of diamonds in shop.json, not " + std::to_string(id));
  }
  void ExpectChest(const std::string& id, const std::string& place) {
    Expect(std::ranges::count(title.garage().chestItems, id, &ChestItem::id) == 1, place,
           "the id of one chest in garage.json, not \"" + id + '"');
  }
  void ExpectPrizes(const std::vector<MailReward>& prizes, const std::string& place) {
    ForAll(prizes, place, [&](const MailReward& prize, const std::string& at) {
      ExpectSome(prize.amount, at + ".amount");
      if (prize.type == RewardType::Chest) ExpectChest(prize.chestId, at + ".chestId");
    });
  }
  void Prerequisites();
  template <class Record>
  void Dates(const std::vector<Record>& dungeons, const std::string& place);
  void Waves(const std::string& dungeonId, int finalWave, const WavesOf& wavesOf);

  const TitleData& title;
};

void Review::Garage() {
  const Viza::Garage& garage = title.garage();
  const std::string file = "garage.json: ";
  ForAll(garage.quoriChestItems, file + "quoriChestItems", [&](const QuoriChestItem& offer, const auto& at) {
    ExpectSome(offer.priceAmount, at + ".priceAmount");
    ExpectChest(offer.chestId, at + ".chestId");
  });
  ForAll(garage.trophyRewards, file + "trophyRewards", [&](const GarageTrophyReward& step, const auto& at) {
    ExpectSome(step.amount, at + ".amount");
    if (step.type == RewardType::Chest) ExpectChest(step.chestId, at + ".chestId");
  });
  const auto deal = [&](const DailyDealChestP& one, const std::string& at) {
    ExpectSome(one.p, at + ".p");
    if (!one.chestId.empty()) ExpectChest(one.chestId, at + ".chestId");
    if (!one.chestItem.empty()) ExpectChest(one.chestItem, at + ".chestItem");
  };
  ForAll(garage.dailyDealChestItems.first, file + "dailyDealChestItems.first", deal);
  ForAll(garage.dailyDealChestItems.normal, file + "dailyDealChestItems.normal", deal);
  ForAll(garage.dailyDealChestItems.last, file + "dailyDealChestItems.last", deal);

  const GarageMisc& misc = garage.misc;
  ExpectSome(misc.diamondForChangeNickname, file + "misc.diamondForChangeNickname");
  ForAll(misc.coinForRefreshDailyDeal, file + "misc.coinForRefreshDailyDeal",
         [&](const int& price, const std::string& at) {
           if (&price != &misc.coinForRefreshDailyDeal.front())
             ExpectSome(price, at);  // the first is a present
         });
  const std::pair<const char*, const Misc_AmountPerTower*> kPrices[] = {
      {"coinPerViza", &misc.coinPerViza},
      {"diamondPerViza", &misc.diamondPerViza},
      {"coinPerTower", &misc.coinPerTower},
      {"diamondPerTower", &misc.diamondPerTower}};
  for (const auto& [name, prices] : kPrices)
    ExpectSome(std::min({prices->common, prices->rare, prices->epic, prices->legend}), file + "misc." + name);
  ForAll(misc.coinShopCoins, file + "misc.coinShopCoins",
         [&](const Misc_CoinShopCoins& pack, const auto& at) {
           ExpectSome(std::min(pack.diamond, pack.coin), at);
         });
}

void Review::Gacha(const GachaInfo& gacha, const std::string& file) {
  ForAll(gacha.costs, file + ".costs", [&](const AmountCost& price, const std::string& at) {
    ExpectSome(price.amount, at + ".amount");
    ExpectSome(price.cost.amount, at + ".cost.amount");
  });
  for (const RarityCount& guarantee : gacha.guarantees) {
    const auto gives = [&](const RarityDistribution& share) {
      return share.rarity == guarantee.rarity && share.p > 0;
    };
    const std::string rarity(NameOf(guarantee.rarity));
    Expect(std::ranges::any_of(gacha.probDists, gives), file + ".guarantees",
           "what probDists holds too, not " + rarity);
    ExpectSome(guarantee.count, file + ".guarantees, " + rarity);
  }
}

void Review::Quests() {
  const QuestBundle& bundle = title.questBundle();
  const auto quest = [&](const auto& one, const std::string& at) {
    ExpectSome(one.targetValue, at + ".targetValue");
    ExpectReward(one.rewardId, at + ".rewardId");
  };
  ForAll(bundle.mainQuests, "questBundle.json: mainQuests", quest);
  for (const DailyQuestGroup& group : bundle.dailyQuestGroups)
    ForAll(group.dailyQuests, "questBundle.json: dailyQuests of group " + std::to_string(group.groupId),
           quest);
  for (const DailyQuestShopItemCatalog& catalog : bundle.dailyQuestShopItemCatalogs)
    ForAll(catalog.shopItems, "questBundle.json: shopItems",
           [&](const DailyQuestShopItem& item, const auto& at) {
             ExpectSome(item.cost, at + ".cost");
             ExpectReward(item.rewardId, at + ".rewardId");
           });
  ForAll(title.attendanceBundle().attendances, "attendanceBundle.json: attendances",
         [&](const Attendance& calendar, const std::string& at) {
           ForAll(calendar.rewardIds, at + ".rewardIds",
                  [&](int reward, const std::string& day) { ExpectReward(reward, day); });
           Expect(std::ranges::count(title.attendanceBundle().attendances, calendar.nextAttendanceId,
                                     &Attendance::id) == 1,
                  at + ".nextAttendanceId", "the id of one calendar");
         });
}

void Review::Goals(const ServiceTables& tables) {
  ForAll(title.achievement().achievements, "achievement.json: achievements",
         [&](const AchievementItem& item, const std::string& at) {
           ExpectSome(item.startValue, at + ".startValue");
           ExpectSome(item.increment, at + ".increment");
           ForAll(item.rewardIds, at + ".rewardIds",
                  [&](int reward, const std::string& step) { ExpectDiamonds(reward, step); });
         });
  const auto quest = [&](const QuestTemplate& one, const std::string& at) {
    ExpectSome(one.maxValue, at + ".maxValue");
    ExpectDiamonds(one.rewardId, at + ".rewardId");
  };
  ForAll(tables.quests.daily, "quests.json: daily", quest);
  ForAll(tables.quests.weekly, "quests.json: weekly", quest);
  ExpectSome(tables.quests.largeAdBox.maxValue, "quests.json: largeAdBox.maxValue");
  ExpectReward(tables.quests.largeAdBox.rewardId, "quests.json: largeAdBox.rewardId");

  const std::string file = "seven_days_mission.json: ";
  ForAll(tables.sevenDaysMission.daysTabList, file + "daysTabList",
         [&](const auto& day, const std::string& at) {
           ForAll(day, at, [&](const SevenDaysMission_MissionInfo& mission, const std::string& place) {
             Expect(ValueOf<SevenDaysMissionType>(mission.type).has_value(), place + ".type",
                    "a kind of mission");
             ExpectSome(mission.missionCondition1, place + ".missionCondition1");
             ExpectSome(mission.missionPoint, place + ".missionPoint");
             ExpectDiamonds(mission.rewardId, place + ".rewardId");
           });
         });
  ForAll(tables.sevenDaysMission.mainReward.rewardList, file + "mainReward.rewardList",
         [&](const SevenDaysMission_MainRewardInfo& step, const std::string& at) {
           ExpectSome(step.missionStepPoint, at + ".missionStepPoint");
           ExpectReward(step.rewardId, at + ".rewardId");
         });
}

void Review::Season() {
  const Viza::Season& season = title.season();
  ExpectSome(season.crownsPerReward, "season.json: crownsPerReward");
  ExpectSome(season.priceForUnlock, "season.json: priceForUnlock");
  Expect(season.EndDate() > season.StartDate(), "season.json: tiers", "some time until the season ends");
  ForAll(season.tiers, "season.json: tiers", [&](const SeasonTier& tier, const std::string& at) {
    ExpectReward(tier.freeReward, at + ".freeReward");
    ExpectReward(tier.quoriReward, at + ".quoriReward");
  });
}

void Review::Ranks() {
  const Leaderboard& board = title.leaderboard();
  const auto ranks = [&](const std::vector<LeaderboardGroupItem>& bands, const std::string& place) {
    ForAll(bands, place, [&](const LeaderboardGroupItem& band, const std::string& at) {
      ExpectSome(band.position, at + ".position");
      ExpectPrizes(band.reward, at + ".reward");
    });
  };
  for (const LeaderboardGroup& group : board.group)
    ranks(group.reward, "leaderboard.json: group " + group.group);
  for (const LeaderboardGroup& group : board.weekly)
    ranks(group.reward, "leaderboard.json: weekly " + group.group);
  ranks(board.season.reward, "leaderboard.json: season.reward");
  ranks(board.beginner_season.reward, "leaderboard.json: beginner_season.reward");
}

/// Some floors open when others are cleared: from each there must be a way back to one that is open.
void Review::Prerequisites() {
  const std::vector<Dungeon_Dungeon>& dungeons = title.dungeon().dungeons;
  for (const Dungeon_Dungeon& dungeon : dungeons) {
    const Dungeon_Dungeon* before = &dungeon;
    for (std::size_t i = 0; i < dungeons.size() && before && !before->prerequisite.dungeonId.empty(); ++i) {
      const auto found = std::ranges::find(dungeons, before->prerequisite.dungeonId, &Dungeon_Dungeon::id);
      before = found == dungeons.end() ? nullptr : &*found;
    }
    Expect(before && before->prerequisite.dungeonId.empty(), "dungeon.json: prerequisite of " + dungeon.id,
           "a floor that can be reached");
  }
}

/// Each begins where the last one ends.
template <class Record>
void Review::Dates(const std::vector<Record>& dungeons, const std::string& place) {
  const auto time = [](const std::string& date) { return TimeHelper::ToDateTimeIso8601Format(date); };
  const Record* before = nullptr;
  ForAll(dungeons, place, [&](const Record& dungeon, const std::string& at) {
    Expect(time(dungeon.endDate) > time(dungeon.startDate), at + ".endDate", "a later date than startDate");
    if (before)
      Expect(time(dungeon.startDate) == time(before->endDate), at + ".startDate",
             before->endDate + ", when the last one ends");
    before = &dungeon;
  });
}

void Review::Waves(const std::string& dungeonId, int finalWave, const WavesOf& wavesOf) {
  const std::string file = "wave_info_" + dungeonId + ".json: ";
  const std::optional<DungeonWaveInfo> waves = wavesOf(dungeonId);
  if (!waves) return Expect(false, "dungeon.json: " + dungeonId, "waves that can be read");
  for (const auto& [wave, bosses] : waves->bosses)
    Expect(!bosses.empty(), file + "bosses." + std::to_string(wave), "a boss, or no such wave");
  constexpr std::size_t kSlots = Constants::vizaFieldRow * Constants::vizaFieldColumn;
  Expect(waves->gimmickDrawing.size() < kSlots, file + "gimmickDrawing", "a slot without an obstacle");
  Expect(waves->GetFinalWave() == finalWave, "dungeon.json: finalWave of " + dungeonId,
         std::to_string(waves->GetFinalWave()) + ", the last wave with a boss");
}

void Review::Dungeons(const WavesOf& wavesOf) {
  const Dungeon& dungeon = title.dungeon();
  Prerequisites();
  Dates(dungeon.weeklyDungeons, "dungeon.json: weeklyDungeons");
  Dates(dungeon.clanDungeons, "dungeon.json: clanDungeons");
  const auto all = [&](const auto& records) {
    for (const auto& record : records) {
      ExpectPrizes(record.rewards, "dungeon.json: rewards of " + record.id);
      if (wavesOf) Waves(record.id, record.finalWave, wavesOf);
    }
  };
  all(dungeon.dungeons);
  all(dungeon.weeklyDungeons);
  all(dungeon.clanDungeons);
  for (const Dungeon_Dungeon& record : dungeon.dungeons)
    ExpectPrizes(record.levelRewards, "dungeon.json: levelRewards of " + record.id);
  for (const Dungeon_Chapter& chapter : dungeon.chapters)
    ExpectPrizes(chapter.rewards, "dungeon.json: rewards of " + chapter.id);
}

void Review::Mails(const ServiceTables& tables) {
  for (const auto& [mail, name] : kValues<MailName>) {
    const MailTemplate* texts = tables.mails.Find(std::string(name));
    Expect(texts && texts->title.Contains("en-US") && texts->message.Contains("en-US"),
           "mails.json: " + std::string(name), "a mail with title and message, at least in en-US");
  }
}

}  // namespace

std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const WavesOf& wavesOf) {
  Review review(title);
  review.Garage();
  review.Gacha(title.gacha().quorin, "gacha.json: quorin");
  review.Gacha(title.gacha().platinum, "gacha.json: platinum");
  review.Gacha(title.gacha().legendary, "gacha.json: legendary");
  review.Quests();
  review.Goals(tables);
  review.Season();
  review.Ranks();
  review.Dungeons(wavesOf);
  review.Mails(tables);
  return std::move(review.mistakes);
}

}  // namespace Viza
