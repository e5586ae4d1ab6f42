#include <gtest/gtest.h>

#include "battle/ui/towers/skill_row.h"
#include "fixtures/one_scene.h"
#include "player/player_data.h"
#include "widgets/cards/collection_viza.h"
#include "widgets/cards/deck_slot_king.h"
#include "widgets/cards/viza_gauge.h"

namespace Viza {
namespace {

class Cards : public OneScene {
 protected:
  template <class Card>
  Card& Make(std::string_view name) {
    return *Instantiate(name, Scene().Object().Find("Canvas")).template Get<Card>();
  }
  static std::string TextOf(const SceneObject& gauge) {
    return gauge.Find("Label")->Get<Label>()->text.GetDisplayedText();
  }
  static bool IsFull(const SceneObject& gauge) { return gauge.Children()[1]->IsSelfActive(); }
};

TEST_F(Cards, GaugeShowsTheProgressToTheNextUpgrade) {
  auto& gauge = Make<VizaGauge>("cards/Gauge");
  const struct {
    int count, classLevel;
    const char* text;
    bool isFull;
  } cases[] = {
      {2, 1, "1/2", false},   // class level 1 has used one of the two cards
      {3, 1, "2/2", true},    // enough for the upgrade
      {1, 3, "0/10", false},  // more used than collected
      {0, 1, "-", false},     // not owned
      {99999, 15, "MAX", false},
  };
  for (const auto& [count, classLevel, text, isFull] : cases) {
    gauge.SetGauge(Rarity::Common, classLevel, count);
    EXPECT_EQ(TextOf(gauge.Object()), text);
    EXPECT_EQ(IsFull(gauge.Object()), isFull) << text;
  }
}

TEST_F(Cards, GaugeCountsUpGainedCards) {
  auto& gauge = Make<VizaGauge>("cards/Gauge");
  gauge.SetGauge(10, 10, {.gained = 4, .duration = 0.2f, .delay = 0.1f});
  EXPECT_EQ(TextOf(gauge.Object()), "6/10");
  RunFrames(11);
  EXPECT_EQ(TextOf(gauge.Object()), "8/10");
  RunFrames(10);
  EXPECT_EQ(TextOf(gauge.Object()), "10/10");
  EXPECT_TRUE(IsFull(gauge.Object()));
}

TEST_F(Cards, AKingShowsItsLevelAndLock) {
  auto& king = Make<CollectionKingTower>("cards/KingCard");
  const SceneObject& card = *king.Object().Find("Button");
  const auto level = [&] { return card.Children()[2]->Get<Label>()->text.GetDisplayedText(); };
  const SceneObject& lock = *card.Children()[5];
  king.SetKingView(KingTowerType::Soul);
  EXPECT_EQ(level(), "Level 1");
  EXPECT_TRUE(lock.IsSelfActive());

  PlayerData::instance().kingTowers = {{{KingTowerType::Soul, 5}, 0}};
  king.SetKingView(KingTowerType::Soul);
  EXPECT_EQ(level(), "Level 5");
  EXPECT_FALSE(lock.IsSelfActive());
}

TEST_F(Cards, AKingSkillShowsItsCategoryAndEffect) {
  auto& row = Make<SkillRow>("cards/SkillRow");
  const SceneObject& frame = *row.Object().Children()[0];
  const SceneObject &skill = *frame.Children()[0], &effect = *frame.Children()[2];
  const auto text = [&](std::size_t label) {
    return row.Object().Children()[label]->Get<Label>()->text.GetDisplayedText();
  };
  row.Show(VimoSkill::DoubleSP, 1, true);
  const std::string passive = text(2);
  EXPECT_EQ(effect.Get<Image>()->sprite.Name(), "skill/gain_double_s_p_rate");
  row.Show(VimoSkill::FrostNova, 1, true);
  EXPECT_EQ(effect.Get<Image>()->sprite.Name(), "skill/installation");
  EXPECT_NE(text(2).substr(0, text(2).find('[')), passive.substr(0, passive.find('[')))
      << "active and passive skills should have different colours";
  EXPECT_TRUE(effect.IsSelfActive());

  row.SetupHasNoSkill();
  EXPECT_FALSE(skill.IsSelfActive() || effect.IsSelfActive());
  EXPECT_EQ(text(1) + text(2), "");
  EXPECT_NE(text(3), "");
  row.Show(VimoSkill::FrostNova, 1);  // the next king has a skill
  EXPECT_TRUE(skill.IsSelfActive());
}

}  // namespace
}  // namespace Viza
