#include "services/functions/grants.h"
#include "rules/towers/viza_type.h"

#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/tower_records.h"
#include "services/one_player.h"

namespace Viza {
namespace {

struct TestPay {
  PriceType type{};
  int amount = 0;
  PriceAmount price;
  SERVER_CALL(TestPay, Functions::EmptyReply, type, amount, price)
};
Functions::EmptyReply Handle(FunctionCall& call, const TestPay& payment) {
  Pay(call, payment.type, payment.amount);
  return {};
}
REGISTER_SERVER_FUNCTION(TestPay)

struct TestGrant : MailReward {
  static constexpr FunctionName kName{"TestGrant"};
  using Reply = Functions::GrantedRewards;
  BOOST_DESCRIBE_CLASS(TestGrant, (MailReward), (), (), ())
};
Functions::GrantedRewards Handle(FunctionCall& call, const TestGrant& reward) {
  return MakeGrantReply({Grant(call, reward)});
}
REGISTER_SERVER_FUNCTION(TestGrant)

struct TestShopReward {
  int id = 0;
  SERVER_CALL(TestShopReward, Functions::GrantedReward, id)
};
Functions::GrantedReward Handle(FunctionCall& call, const TestShopReward& reward) {
  return {GrantShopReward(call, reward.id)};
}
REGISTER_SERVER_FUNCTION(TestShopReward)

struct TestChest {
  Chest chest;
  int count = 1;
  SERVER_CALL(TestChest, Functions::GrantedReward, chest, count)
};
Functions::GrantedReward Handle(FunctionCall& call, const TestChest& request) {
  return {OpenChest(call, request.chest, request.count)};
}
REGISTER_SERVER_FUNCTION(TestChest)

class GrantsTest : public OnePlayer {
 protected:
  AddedResult Grant(const MailReward& reward) {
    const auto results = Call("testGrant", WriteJson(reward)).Get<std::vector<AddedResult>>("addedResults");
    return results.empty() ? AddedResult{} : results.front();
  }
  AddedResult OpenChest(const Chest& chest, int count = 1) {
    AddedResult result;
    FillFromJson(result, WriteJsonText(Call("testChest", WriteJson(TestChest{chest, count}))));
    return result;
  }
  std::int64_t GetProgress(ProgressType type) {
    return Read<PlayerGameProgress>("gameProgress").GetProgressValue(type);
  }
};

TEST_F(GrantsTest, RefusesAPriceThatThePlayerHasNotSeen) {
  Grant({.type = RewardType::Coin, .amount = 100});
  for (const char* shownPrice : {"", R"(,"price":{"priceType":"Coin","amount":9})",
                                 R"(,"price":{"priceType":"Diamond","amount":10})", R"(,"price":{})"})
    EXPECT_FALSE(CallWithoutRetry("testPay", R"({"type":"Coin","amount":10)" + std::string(shownPrice) + "}")
                     .Get<bool>("success"))
        << shownPrice;
  EXPECT_EQ(Balance("CO"), 100);
}

TEST_F(GrantsTest, RefusesPaymentsBeyondTheBalance) {
  Grant({.type = RewardType::Coin, .amount = 100});
  Grant({.type = RewardType::CoopTicket, .amount = 30});
  struct {
    const char* payment;
    const char* refusal;
  } cases[] = {
      {R"({"type":"Coin","amount":101})", R"("not enough CO")"},
      {R"({"type":"Coin","amount":-1})", R"("a price cannot be negative")"},
      {R"({"type":"Diamond","amount":1})", R"("not enough DI")"},
      {R"({"type":"CoopTicket","amount":31})", R"("not enough tickets")"},
      {R"({"type":"CoopTicket","amount":30})", ""},
      {R"({"type":"CoopTicket","amount":1})", R"("not enough tickets")"},
      {R"({"type":"Coin","amount":100})", ""},
  };
  for (const auto& [payment, refusal] : cases)
    EXPECT_EQ(CallAndGetError("testPay", payment), refusal) << payment;
  EXPECT_EQ(Balance("CO"), 0);
  EXPECT_EQ(GetProgress(ProgressType::ConsumeCoin), 100);
  EXPECT_EQ(GetProgress(ProgressType::AcquireCoin), 100);
}

TEST_F(GrantsTest, AddsUpCardsOfTheSameTower) {
  Grant({.type = RewardType::Viza, .amount = 3, .towerType = VizaType::Joker, .limitedId = 7});
  Grant({.type = RewardType::Viza, .amount = 2, .towerType = VizaType::Joker});
  const auto towers = Read<std::vector<InventoryViza>>("dices");
  ASSERT_EQ(towers.size(), 1U);
  EXPECT_EQ(towers[0].Count, 5);
  EXPECT_EQ(towers[0].ClassLevel, 1);
  EXPECT_EQ(Read<std::vector<AdditionalTowerInfo>>("tower_infos").at(0).LimitedId, 7);
  EXPECT_EQ(GetProgress(ProgressType::AcquireLegendTower), 5);
  EXPECT_EQ(GetProgress(ProgressType::AcquireCommonTower), 0);
}

TEST_F(GrantsTest, ChestContentsMatchTheGarageData) {
  const Chest promised = *TrophyRule::GetChest(TitleData::instance().garage(), "kingsDeath", 0, 0);
  const AddedResult result = Grant({.type = RewardType::Chest, .chestId = "kingsDeath"});
  EXPECT_EQ(result.type, RewardType::Chest);
  EXPECT_EQ(result.coin, promised.coin);
  for (const ChestViza& cards : promised.towers) {
    int kinds = 0, amount = 0;
    for (const AddedTower& tower : result.towers) {
      if (RarityRule::GetRarity(tower.towerType) != cards.rarity) continue;
      ++kinds;
      amount += tower.amount;
      if (cards.IsGuranteed()) EXPECT_TRUE(std::ranges::count(cards.vizaTypes, tower.towerType));
    }
    EXPECT_EQ(kinds, cards.kind);
    EXPECT_EQ(amount, cards.amount);
  }
  EXPECT_EQ(Balance("CO"), promised.coin);
  EXPECT_EQ(GetProgress(ProgressType::OpenAnyChest), 1);
  EXPECT_EQ(GetProgress(ProgressType::OpenLegendChest), 1);
}

TEST_F(GrantsTest, FindsTheChestNamedInAMail) {
  const auto getShopCoins = [](const char* id) {
    return ChestTypeHelper::FindShopChest(TitleData::instance().shop(), id)->coin;
  };
  const auto getGarageCoins = [](const char* id) {
    return TrophyRule::GetChest(TitleData::instance().garage(), id, 0, 0)->coin;
  };
  const std::pair<const char*, int> cases[] = {{"4006", getShopCoins("4006")},
                                               {"kingsDeath", getGarageCoins("kingsDeath")},
                                               // Mails from earlier versions contain the chest's type instead
                                               // of its id. An unknown id gives a common chest.
                                               {"KingsDeath", getShopCoins("4006")},
                                               {"SeasonCommon", getShopCoins("4001")},
                                               {"gone", getGarageCoins("common")}};
  for (const auto& [id, coins] : cases)
    EXPECT_EQ(Grant({.type = RewardType::Chest, .amount = 2, .chestId = id}).coin, 2 * coins) << id;
}

TEST_F(GrantsTest, MailedChestsCountTowardTheSameQuests) {
  for (const ChestReward& chest : TitleData::instance().shop().chestRewards) {
    const std::string id = std::to_string(chest.id);
    const std::int64_t before = GetProgress(ProgressType::OpenLegendChest);
    Call("testShopReward", R"({"id":)" + id + "}");
    const std::int64_t atOnce = GetProgress(ProgressType::OpenLegendChest);
    Grant({.type = RewardType::Chest, .amount = 1, .chestId = id});
    EXPECT_EQ(GetProgress(ProgressType::OpenLegendChest) - atOnce, atOnce - before) << id;
  }
}

TEST_F(GrantsTest, ChestContentsAppearWithTheirProbability) {
  const Chest chest{.currencies = {{.currencyType = CurrencyType::Coin, .amount = 1, .p = 25}},
                    .towers = {{.rarity = Rarity::Common, .kind = 1, .amount = 1, .chance = 25}},
                    .kingTowers = {{.kind = 1, .amount = 1, .chance = 25}}};
  const AddedResult result = OpenChest(chest, 400);
  int cards = 0, pieces = 0;
  for (const AddedTower& tower : result.towers) cards += tower.amount;
  for (const AddedKingTower& king : result.kingTowers) pieces += king.amount;
  for (const int amount : {result.coin, cards, pieces}) EXPECT_NEAR(amount, 100, 30);
}

TEST_F(GrantsTest, ChestsOnlyContainUnlockedTowers) {
  const auto& unlocks = TitleData::instance().constants().general.ctus;
  VizaType tower{};
  for (const auto& [type, name] : kValues<VizaType>)
    if (RarityRule::GetTierUnlock(unlocks, type) > 1 &&
        std::ranges::count(RarityRule::GetAllRarityCards(RarityRule::GetRarity(type)), type) > 0)
      tower = type;
  const Chest all{
      .towers = {{.rarity = RarityRule::GetRarity(tower), .kind = 99, .amount = 99, .chance = 100}}};
  const int first = TrophyRule::GetBaseTrophy(RarityRule::GetTierUnlock(unlocks, tower));
  for (const int trophies : {first - 1, first}) {
    Write(PlayerDataKey::player, PlayerData_Player{.max_battle_trophy = trophies});
    const AddedResult result = OpenChest(all);
    EXPECT_FALSE(result.towers.empty());
    EXPECT_EQ(std::ranges::count(result.towers, tower, &AddedTower::towerType), trophies == first)
        << trophies;
  }
}

TEST_F(GrantsTest, ReplacesAnEmoticonThatIsAlreadyOwned) {
  const MailReward emoticonReward{
      .type = RewardType::Emoticon, .amount = 1, .emoticonType = Emoticon::Types::girl_1};
  EXPECT_EQ(Grant(emoticonReward).emoticons, std::vector{Emoticon::Types::girl_1});
  std::size_t owned = 1;
  for (int diamonds = 0; diamonds == 0; ++owned) {
    const AddedResult added = Grant(emoticonReward);
    diamonds = added.diamond;
    EXPECT_EQ(added.emoticons.size(), diamonds > 0 ? 0 : 1);
    ASSERT_EQ(Read<std::vector<Emoticon::Types>>("emoticons").size(), diamonds > 0 ? owned : owned + 1);
  }
  EXPECT_GT(owned, 20) << "the player should get all emoticons before any diamonds";
}

TEST_F(GrantsTest, EveryRewardOfTheShopCanBeGranted) {
  for (const auto& [id, reward] : TitleData::instance().shop().all) {
    const JsonObject reply = Call("testShopReward", R"({"id":)" + std::to_string(id) + "}");
    AddedResult result;
    FillFromJson(result, WriteJsonText(reply));
    EXPECT_NE(WriteJson(result), WriteJson(AddedResult{})) << id;
  }
}

}  // namespace
}  // namespace Viza
