#include <fstream>
#include <set>
#include <sstream>

#include "battle/core/dungeon_store_goods.h"
#include "battle/ui/canvas_fixture.h"
#include "battle/ui/dungeon/dungeon_store_item.h"
#include "battle/ui/panels/coop_game_info.h"
#include "battle/ui/panels/ui_player_info.h"
#include "battle/ui/results/dungeon_result_screen.h"
#include "battle/ui/results/result_column.h"
#include "battle/ui/screens/wave_start_screen.h"
#include "engine/format.h"
#include "player/session/current_game.h"
#include "rules/waves/monster_spawner.h"
#include "texts/battle.h"
#include "texts/common.h"
#include "texts/label_texts.h"
#include "texts/modes.h"

namespace Viza {
namespace {

class DungeonTest : public CanvasTest {
 protected:
  DungeonTest() {
    // The room's name contains the mode and the dungeon.
    StartBattleWithCanvas("battle/DungeonUICanvas", GameMode::Dungeon, "kr-1-GDD001_0-1");
    std::ostringstream text;
    text << std::ifstream(ASSETS_BUILT "/content/waveInfo/wave_info_D001.json").rdbuf();
    const auto waves = std::make_shared<DungeonWaveInfo>(DungeonWaveInfo::FromJson(text.str()).value());
    for (Player* side : battle->sides)
      side->MonsterManager.monsterSpawner->Init(GameType::Simulation, GameMode::Dungeon, waves);
  }
  int LastWave() const { return battle->Player.MonsterManager.monsterSpawner->GetFinalWave(); }
  /// Ends the battle as if the partner had completed the dungeon, and the player had left after this wave.
  void EndWithPartnerVictoryAfter(int wave) {
    const RoomTable result{
        {"winner", battle->Player.UserId()}, {"winnerHP", 3}, {"wave", LastWave()}, {"winnerWave", wave}};
    RoomClient::Instance().CurrentRoom()->SetProperties({{"result", result}});
    RunFrames(60);
  }
  bool ShowsWaves(int reached) {
    return ShowsText(GetWidget<DungeonResultScreen>().Object(),
                     Format(Texts::historyPopupWaveFormat(), Format("{0}/{1}", reached, LastWave())));
  }
};

TEST_F(DungeonTest, TheLastWaveIsAnnouncedAndASurrenderIsNoVictory) {
  const int last = battle->Player.MonsterManager.monsterSpawner->GetFinalWave();
  phase() = {
      .gameState = GameState::SelectingBoss, .currentStateProgress = PhaseStep::Announced, .waveRound = last};
  RunFrames(2);
  EXPECT_TRUE(ShowsText(GetWidget<WaveStartScreen>().Object(), "FINAL WAVE"));
  battle->Finish(&battle->Player, true);
  RunFrames(60);
  const SceneObject& screen = GetWidget<DungeonResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, Format(Texts::historyPopupWaveFormat(), Format("{0}/{0}", last))));
  EXPECT_FALSE(screen.Find("Body/Rays")->IsSelfActive()) << "a surrender must not be celebrated with rays";
}

TEST_F(DungeonTest, IsNotCompletedWhenAMonsterGetsThrough) {
  battle->Player.Damage(1);
  RunFrames(60);
  EXPECT_TRUE(ShowsText(GetWidget<DungeonResultScreen>().Object(), Texts::yetCompletedText()));
  EXPECT_FALSE(PlayerCache::instance().lastHistory->isCompleted);
}

TEST_F(DungeonTest, MarksAPartnerWithTheSeasonPass) {
  currentGameMode = GameMode::Dungeon;
  currentDungeonId = "D001";
  for (const int hasPass : {0, 1}) {
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties({{"Off_Opp_isPassQuorin", hasPass}});
    ShowInterface("battle/DungeonUICanvas");
    EXPECT_EQ(GetWidget<UIPlayerInfo>().Object().Find("SeasonPass")->IsActiveInScene(), hasPass == 1);
  }
}

TEST_F(DungeonTest, ResultShowsThePlayersOwnLastWave) {
  EndWithPartnerVictoryAfter(4);
  EXPECT_TRUE(ShowsWaves(4));
}
TEST_F(DungeonTest, MissingOnlyTheLastWaveShowsAllWaves) {
  EndWithPartnerVictoryAfter(LastWave() - 1);
  EXPECT_TRUE(ShowsWaves(LastWave()));
}

TEST_F(DungeonTest, LossOnACompletedFloorIsShownAsALoss) {
  battle->dungeon = {"D001", 4};
  PlayerData::instance().dungeon.completedDungeonLevels = {{"D001", 4}};
  battle->Player.Damage(1);
  RunFrames(60);
  EXPECT_TRUE(ShowsText(GetWidget<DungeonResultScreen>().Object(), Texts::loseText()));
}

TEST_F(DungeonTest, ClanDungeonResultShowsThePartnersProfile) {
  battle->dungeon = {"CLAN001", 0};
  RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
      {{"Off_Opp_trophy", 512}, {"Off_Opp_isPassQuorin", 1}});
  battle->Finish(&battle->Player, false);
  RunFrames(60);
  const SceneObject& screen = GetWidget<DungeonResultScreen>().Object();
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::clanDungeon())));
  EXPECT_TRUE(ShowsText(screen, std::string(Texts::dungeonStageComplete())));
  EXPECT_TRUE(screen.Find("Body/Rays")->IsSelfActive());
  const SceneObject& partner = FindWidgets<ResultColumn>().back()->Object();
  EXPECT_TRUE(ShowsText(partner, "512"));
  EXPECT_TRUE(partner.Find("SeasonPass")->IsActiveInScene());
}

TEST_F(DungeonTest, OtherDungeonResultsShowOnlyThePartnersName) {
  RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
      {{"Off_Opp_nickName", std::string("Otto")}, {"Off_Opp_isPassQuorin", 1}});
  battle->Finish(&battle->Player, false);
  RunFrames(60);
  const SceneObject& partner = FindWidgets<ResultColumn>().back()->Object();
  EXPECT_EQ(TextsOf(partner), std::vector<std::string>{"Otto"});
  EXPECT_FALSE(partner.Find("SeasonPass")->IsActiveInScene());
}

TEST_F(DungeonTest, BuyingTheSameAgainRaisesItsLevel) {
  using enum DungeonStoreGoodsType;
  Player& player = battle->Player;
  DungeonStoreGoods damage{.type = TowerAllDamageIncrease, .effectiveValue = 0.05f};
  BuyItem(player, damage, 1);
  BuyItem(player, {.type = TowerRowDamageIncrease, .effectiveValue = 0.1f, .targetN = 2}, 2);
  EXPECT_EQ(std::string(player.BuyList), "301|0|0,501|0|2");
  EXPECT_FLOAT_EQ(player.RowDamageIncreaseRate.At(1), 0.1f);
  for (int draw = 0; draw < 1'000; ++draw) {
    const DungeonStoreGoods goods = DungeonStoreGoodsList::GetRandom(player);
    const bool isBought =
        goods.type == TowerAllDamageIncrease || (goods.type == TowerRowDamageIncrease && goods.targetN == 2);
    ASSERT_EQ(goods.level, isBought ? 2 : 1) << NameOf(goods.type) << ' ' << goods.targetN;
    if (goods.type == TowerAllDamageIncrease) damage = goods;
  }
  BuyItem(player, damage, 3);
  EXPECT_FLOAT_EQ(player.TowerDamageIncreaseRate, 0.1f)
      << "the second level should replace the first one, not add to it";
  for (int i = 0; i < 9; ++i) BuyItem(player, damage, 4);
  for (int draw = 0; draw < 1'000; ++draw) {
    const DungeonStoreGoods goods = DungeonStoreGoodsList::GetRandom(player);
    ASSERT_NE(goods.type, TowerAllDamageIncrease) << "an upgrade at its highest level must not be offered";
  }
}

TEST_F(DungeonTest, StoreOffersOnlyUsefulUpgrades) {
  using enum VizaType;
  using Type = DungeonStoreGoodsType;
  RoomMember& member = *RoomClient::Instance().CurrentRoom()->LocalMember();
  // Factory never shoots, so upgrades of its damage or speed are useless. Trap and Virus deal damage without
  // hitting monsters themselves.
  const Hand hand{Factory, Trap, Virus, Laser, Fire};
  for (int slot = 0; const VizaType type : hand)
    member.SetProperties({{Format("hand{0}_VizaType", slot++), static_cast<int>(type)}});
  Player& player = battle->Player;
  player.Init(member);
  std::set<VizaType> stronger, faster;
  for (int draw = 0; draw < 1'000; ++draw) {
    const DungeonStoreGoods goods = DungeonStoreGoodsList::GetRandom(player);
    ASSERT_NE(goods.type, Type::KingTowerSkillCooltimeDecrease) << "the king has no skill";
    if (goods.type == Type::TowerTypeDamageIncrease) stronger.insert(goods.targetTowerType);
    if (goods.type == Type::TowerTypeCooltimeDecrease) faster.insert(goods.targetTowerType);
  }
  EXPECT_EQ(stronger, (std::set{Trap, Virus, Laser, Fire}));
  EXPECT_EQ(faster, (std::set{Trap, Virus, Fire}));
}

TEST_F(DungeonTest, UnaffordableUpgradesAreDisabled) {
  auto& item = GetWidget<DungeonStoreItem>();
  const auto& button = *item.Object().GetHereOrAbove<Button>();
  for (const DungeonStoreGoods& goods : DungeonStoreGoodsList::All()) {
    item.SetItem(DungeonStoreGoodsList::GetSingle(goods.type));
    item.UpdateUI(999);
    EXPECT_EQ(button.interactable, goods.cost < 1'000) << NameOf(goods.type);
    item.UpdateUI(1'000);
    EXPECT_TRUE(button.interactable) << NameOf(goods.type);
  }
}

TEST_F(DungeonTest, EveryUpgradeHasANameInThePlayersLanguage) {
  ApplyLanguage(VimoLanguage::Korean);
  auto& item = *Instantiate("battle/DungeonStoreItem").Get<DungeonStoreItem>();
  for (int draw = 0; draw < 300; ++draw) {
    item.SetItem(DungeonStoreGoodsList::GetRandom(battle->Player));
    const std::string name = TextsOf(item.Object()).back();
    EXPECT_TRUE(std::ranges::none_of(name, [](char letter) { return letter >= 'a' && letter <= 'z'; }))
        << name;
  }
}

}  // namespace
}  // namespace Viza
