#include <gtest/gtest.h>

#include "rules/battles/battle_types.h"
#include "rules/language.h"
#include "rules/player_types.h"
#include "rules/quests/attendance_types.h"
#include "rules/quests/quest_kinds.h"
#include "rules/quests/quest_types.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/rewards/reward_types.h"
#include "rules/towers/additional_type.h"
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

template <class E>
struct Known {
  E value;
  int number;
};

/// Checks that enumerators keep their numbers, because messages and saved data contain these numbers.
template <class E>
void ExpectNumbers(std::initializer_list<Known<E>> known) {
  for (const auto& [value, number] : known) EXPECT_EQ(static_cast<int>(value), number) << NameOf(value);
}

TEST(Enumerations, KeepTheirStoredNumbers) {
  ExpectNumbers<VizaType>({{VizaType::Arrow, 1},
                           {VizaType::Fire, 13},
                           {VizaType::Std1, 33},
                           {VizaType::Steel, 38},
                           {VizaType::Web, 47},
                           {VizaType::Medic, 49},
                           {VizaType::RedCross, 54},
                           {VizaType::Magnet, 57},
                           {VizaType::Blender, 62}});
  ExpectNumbers<Rarity>({{Rarity::None, -1}, {Rarity::Legend, 3}});
  ExpectNumbers<RewardType>(
      {{RewardType::CommonChest, 9}, {RewardType::SpecialChest, 18}, {RewardType::PlatinumTicket, 22}});
  ExpectNumbers<PriceType>({{PriceType::PlatinumTicket, 5}});
  ExpectNumbers<Emoticon::Types>({{Emoticon::Types::emo_28, 27},
                                  {Emoticon::Types::sheep_1, 33},
                                  {Emoticon::Types::meow_coffee, 38},
                                  {Emoticon::Types::halloween_emo5, 43}});
  ExpectNumbers<ChestType>(
      {{ChestType::KingsDeath, 9}, {ChestType::Class1, 15}, {ChestType::SeasonSpecial, 30}});
  ExpectNumbers<ShortChestType>({{ShortChestType::SeasonSpecial, 30}});
  ExpectNumbers<ChestBoxType>(
      {{ChestBoxType::LQueen, 14}, {ChestBoxType::Ld2b, 22}, {ChestBoxType::Ld3y, 35}});
  ExpectNumbers<QuestType>(
      {{QuestType::AchievePvpTier, 16}, {QuestType::MergeCount, 28}, {QuestType::WeeklyDungeonCleared, 34}});
  ExpectNumbers<NewQuestType>({{NewQuestType::ConsumeCoin, 16}, {NewQuestType::DailyQuestClear, 25}});
  ExpectNumbers<SevenDaysMissionType>({{SevenDaysMissionType::ExceedCriticalDamage, 10}});
  ExpectNumbers<AchievementType>({{AchievementType::PvpPlayed, 9}, {AchievementType::MergeCount, 18}});
  ExpectNumbers<ProgressType>({{ProgressType::AdWatched, 24},
                               {ProgressType::AcquireAnyTower, 37},
                               {ProgressType::LevelAchieved, 52}});
  ExpectNumbers<AdditionalType>({{AdditionalType::VirusDamage, 18},
                                 {AdditionalType::Phase2Duration, 48},
                                 {AdditionalType::AdditionalUpgradeProbability, 50}});
  ExpectNumbers<NormalTowerSkillType>({{NormalTowerSkillType::NanoMagnet, 16}});
  ExpectNumbers<Family>({{Family::Dealer, 7}, {Family::Special, 11}});
  ExpectNumbers<BossType>({{BossType::Reinforcer, 9}});
  ExpectNumbers<ItemTypes>({{ItemTypes::None, 8}});
  ExpectNumbers<GameState>({{GameState::Boss, 4}, {GameState::TowerBalance_Pause, 11}});
  ExpectNumbers<PhotonRegion>({{PhotonRegion::KR, 11}, {PhotonRegion::USW, 14}});
  ExpectNumbers<VimoLanguage>({{VimoLanguage::Russian, 10}});
  ExpectNumbers<VimoSkill>({{VimoSkill::FrostNova, 3}});
  ExpectNumbers<SealedContentsTypes>({{SealedContentsTypes::StarterPack, 10}});
}

TEST(Enumerations, IdentifyBuiltInAndUnsoldEmoticons) {
  EXPECT_TRUE(EmoticonExtensions::IsBuiltin(Emoticon::Types::emo_10));
  EXPECT_FALSE(EmoticonExtensions::IsBuiltin(Emoticon::Types::emo_11));
  EXPECT_TRUE(EmoticonExtensions::IsNonSales(Emoticon::Types::halloween_emo2));
  EXPECT_FALSE(EmoticonExtensions::IsNonSales(Emoticon::Types::halloween_emo1));
}

}  // namespace Viza
