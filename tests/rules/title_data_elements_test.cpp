#include "fixtures/one_world.h"
#include "rules/dungeons/dungeon.h"
#include "rules/notice.h"
#include "rules/quests/achievement.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/leaderboard.h"
#include "rules/rewards/products_list.h"
#include "rules/rewards/reward_type.h"
#include "texts/reward_type_extensions.h"

namespace Viza {

using TitleDataElementsTest = OneWorld;

LeaderboardGroup MakeGroup(std::string group) {
  const auto reward = [](int amount) { return std::vector{MailReward{.amount = amount}}; };
  return {std::move(group), {{1, reward(100)}, {3, reward(50)}, {10, {}}}};
}

TEST(Leaderboard, RewardsABandOfRanks) {
  Leaderboard board;
  EXPECT_TRUE(board.GetWeeklyReward("WKLY002", 1).empty());
  board.group = {MakeGroup("tr1")};
  board.season.reward = MakeGroup("").reward;
  board.weekly = {MakeGroup("CLAN001"), MakeGroup("WKLY001")};
  EXPECT_EQ(board.GetGroupReward("tr1", 2).at(0).amount, 50);
  EXPECT_TRUE(board.GetGroupReward("tr2", 2).empty());
  EXPECT_EQ(board.GetSeasonReward(1, false).at(0).amount, 100);
  EXPECT_TRUE(board.GetSeasonReward(11, false).empty());
  EXPECT_TRUE(board.GetSeasonReward(1, true).empty());
  EXPECT_EQ(board.GetWeeklyReward("CLAN001").group, "CLAN001");
  EXPECT_EQ(board.GetWeeklyReward("WKLY002").group, "WKLY001");
}

TEST(ImageNotice, ShowsEnglishWhereALanguageHasNoPicture) {
  ImageNotice notice{
      .cloudSprite = "summer", .titleL10ns = {VimoLanguage::English}, .bgL10ns = {VimoLanguage::French}};
  EXPECT_EQ(notice.GetTitleSpriteName(VimoLanguage::French), "summer_title_english");
  EXPECT_EQ(notice.GetBgSpriteName(VimoLanguage::French), "summer_bg_french");
  notice.linkButton.cloudSprite = "button";
  EXPECT_EQ(notice.GetLinkButton(), nullptr);
  notice.linkButton.linkURL = "https://example.com";
  EXPECT_EQ(notice.GetLinkButton(), &notice.linkButton);
}

TEST_F(TitleDataElementsTest, QuestShopPrefersUnexpiredCatalogues) {
  QuestBundle quests;
  EXPECT_EQ(quests.DailyQuestShopItemCatalog(), nullptr);
  quests.dailyQuestShopItemCatalogs = {{1, {}, 1'700'000'000}, {2, {}, 1'700'000'001}};
  EXPECT_EQ(quests.DailyQuestShopItemCatalog()->dailyShopCatalogId, 2);
  quests.dailyQuestShopItemCatalogs[1].expiredAt = 5;
  EXPECT_EQ(quests.DailyQuestShopItemCatalog()->dailyShopCatalogId, 1);
}

TEST(Achievement, HasGrowingGoals) {
  AchievementItem item{AchievementType::WinCount, 10, 100, 10, 5, {7, 8}};
  EXPECT_EQ(item.Organized(), (std::vector<AchievementStep>{{10, 7}, {20, 8}, {35, 8}, {55, 8}, {80, 8}}));
  item.increment = 0;  // the next goal wouldn't be higher
  EXPECT_EQ(item.Organized(), (std::vector<AchievementStep>{{10, 7}}));
  item = {AchievementType::WinCount, 10, 2147483647, 2147483647, 1, {7}};
  EXPECT_EQ(item.Organized().size(), 1U);
  item.rewardIds.clear();
  EXPECT_TRUE(item.Organized().empty());
}

TEST_F(TitleDataElementsTest, AWeeklyDungeonIsOpenFromItsStartUntilItsEnd) {
  Dungeon dungeon;
  EXPECT_FALSE(dungeon.HasOngoingWeekly());
  dungeon.weeklyDungeons.resize(2);
  dungeon.weeklyDungeons[0].startDate = "2023-11-07T22:13:20Z";
  // One week ends and the next one begins at the current time.
  dungeon.weeklyDungeons[0].endDate = dungeon.weeklyDungeons[1].startDate = "2023-11-14T22:13:20Z";
  dungeon.weeklyDungeons[1].endDate = "2023-11-21T22:13:20Z";
  EXPECT_EQ(dungeon.GetOngoingWeekly(), &dungeon.weeklyDungeons[1]);
  EXPECT_FALSE(dungeon.HasOngoingClan());
}

TEST_F(TitleDataElementsTest, OnlyCurrenciesHaveATooltip) {
  EXPECT_TRUE(RewardTypeHelper::IsCurrencyType(RewardType::Ruby));
  EXPECT_FALSE(RewardTypeHelper::IsCurrencyType(RewardType::Chest));
  for (const auto& [type, name] : kValues<RewardType>) {
    EXPECT_EQ(RewardTypeExtensions::OpenableTooltip(type), !RewardTypeExtensions::ToName(type).empty())
        << name;
    EXPECT_EQ(RewardTypeExtensions::OpenableTooltip(type), !RewardTypeExtensions::ToDesc(type).empty())
        << name;
  }
}

TEST(ProductsList, FindsProductsAndWritesPrices) {
  ASSERT_EQ(ProductsList::all().size(), 17U);
  EXPECT_EQ(ProductsList::all()[5]->extra, "saleoff");
  EXPECT_EQ(ProductsList::GetProduct("dm.premium.quoripass"), &ProductsList::PassQuori());
  EXPECT_EQ(ProductsList::GetDiamond("dm.diamonds1200")->diamonds, 1200);
  EXPECT_FALSE(ProductsList::IsValid("dm.nothing"));
  EXPECT_EQ(ProductsList::GetCurrencyPrice("KRW", 5900), "₩5900");
  EXPECT_EQ(ProductsList::GetCurrencyPrice("CHF", 4.5f), "CHF 4.5");
}

}  // namespace Viza
