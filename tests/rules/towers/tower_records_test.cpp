#include "rules/towers/tower_records.h"

#include <gtest/gtest.h>

#include "engine/json.h"
#include "rules/towers/viza_type.h"
#include "rules/towers/viza_type_extensions.h"

namespace Viza {

TEST(TowerRecords, AreStoredUnderTheirMembersNames) {
  HandViza hand;
  hand.VizaType = VizaType::Fire;
  hand.PowerUp = 1;
  EXPECT_EQ(WriteJson(hand),
            R"({"VizaType":"Fire","ClassLevel":0,"AcquiredAt":0,"PowerUp":1,"LimitedId":0})");
  EXPECT_EQ(WriteJson(Deck{KingTowerType::Iron, {VizaType::Arrow}}, JsonEnumFormat::Numbers),
            R"({"KingTower":2,"Dices":[1]})");
}

TEST(TowerRecords, DecksDifferByOrder) {
  const Deck deck{KingTowerType::Iron, {VizaType::Arrow, VizaType::Fire}};
  Deck other = deck;
  EXPECT_EQ(deck, other);
  std::ranges::reverse(other.Dices);
  EXPECT_NE(deck, other);
}

TEST(VizaTypeExtensions, RecognisesPlaceholderTypes) {
  EXPECT_EQ(VizaTypeExtensions::ToStringForPelk(VizaType::Blender), "Std1");
  EXPECT_EQ(VizaTypeExtensions::ToStringForPelk(VizaType::Medic), "Medic");
  std::vector<VizaType> invalid;
  for (const auto& [type, name] : kValues<VizaType>)
    if (VizaTypeExtensions::InvalidTypes(type)) invalid.push_back(type);
  EXPECT_EQ(invalid,
            (std::vector{VizaType::None, VizaType::Std1, VizaType::Std2, VizaType::Std3, VizaType::Std4,
                         VizaType::Std5, VizaType::UnknownCommon, VizaType::UnknownRare,
                         VizaType::UnknownEpic, VizaType::UnknownLegend, VizaType::ENDOFDICES}));
}

}  // namespace Viza
