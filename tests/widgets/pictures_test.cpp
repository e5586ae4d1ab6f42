#include <gtest/gtest.h>

#include "battle/core/towers/normal_tower_base.h"
#include "core/images/picture_names.h"
#include "fixtures/one_world.h"
#include "records/quests/quest_helper.h"
#include "rules/country_codes.h"
#include "rules/quests/quest_kinds.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {
namespace {

class Pictures : public OneWorld {};

TEST_F(Pictures, EveryCollectibleTowerHasAPictureAndStats) {
  const std::vector<VizaType> types = VizaPool::GetCollectibleTypes();
  EXPECT_GT(types.size(), 50u);
  for (const VizaType type : types) {
    SCOPED_TRACE(NameOf(type));
    EXPECT_NE(UIPools::GetVizaInventorySprite(type), UIPools::GetVizaInventorySprite(VizaType::None));
    const auto tower = VizaPool::GetVizaBase(type, 4);
    ASSERT_TRUE(tower);
    EXPECT_EQ(tower->classLevel, 4);
  }
}

TEST_F(Pictures, EveryFlagHasAPicture) {
  for (const std::string_view code : kCountryCodes)
    EXPECT_TRUE(Sprite::Exists(PictureNames::Flag(code))) << code;
}

/// Every NewQuestType needs a picture and a text, because the title data may use any of them.
TEST_F(Pictures, EveryQuestTypeHasAPictureAndAText) {
  for (const auto& [type, name] : kValues<NewQuestType>) {
    if (type == NewQuestType::None) continue;
    EXPECT_TRUE(Sprite::Exists("pool/" + QuestHelper::GetNewQuestTypeSprite(type)))
        << name << " lacks its line in assets/pictures/quests.py";
    EXPECT_TRUE(Texts::newQuestTypeToStringMap.Contains(type))
        << name << " lacks its text in src/texts/keys/values.inc and src/texts/tables/";
  }
}

TEST_F(Pictures, MapTypesAndKeysToFileNames) {
  const std::pair<Sprite, std::string> cases[] = {
      {UIPools::GetImageSprite(ChestBoxType::Card, "_lid"), "pool/shop_chest_gold_lid"},
      {UIPools::GetImageSprite(ChestBoxType::Unknown), "pool/shop_chest_3"},
      {UIPools::GetImageSprite(ChestBoxType::Ld3y, "_main"), "pool/shop_chest_ld3y_main"},
      {UIPools::GetRankChestSprite(3), "pool/rank_chest_3"},
      {UIPools::GetRankChestSprite(10), "pool/rank_chest_4"},
      {UIPools::GetRankChestSprite(31), "pool/rank_chest_6"},
      {UIPools::GetRankChestSprite(-1), ""},
      {UIPools::GetDungeonRankChestSprite(9), "pool/dungeon_chest_4"},
      // A received key can't select a picture in another folder.
      {UIPools::GetEmoticonSprite("../emo_3"), "emoticon/emo_1"},
      {PictureNames::Flag("../de"), "flag/default"},
      {UIPools::GetImageSprite("../button/gold", "icon/mail"), "icon/mail"},
  };
  for (const auto& [sprite, name] : cases) EXPECT_EQ(sprite ? sprite.Name() : "", name);
}

}  // namespace
}  // namespace Viza
