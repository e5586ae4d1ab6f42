/*
 * Calculates the progress of main quests and builds their texts and sprite names. Progress comes
 * from one of two sources: a counter with the same name as the quest type, less the start value
 * kept in PlayerQuestSaga, or else the player's present state in QuestFacts. Only the first kind
 * uses start values, so progress of the second kind can also fall, for instance when trophies are
 * lost.
 */
#include "records/quests/quest_helper.h"

#include <algorithm>

#include "engine/format.h"
#include "engine/string_utils.h"
#include "records/progress.h"
#include "rules/quests/quest_bundle.h"
#include "rules/quests/quest_kinds.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/towers/rarity_rule.h"
#include "texts/enum_texts.h"
#include "texts/text_formats.h"

namespace Viza {

namespace QuestHelper {

namespace {

std::int64_t CountTowersOfRarity(const QuestFacts& facts, Rarity rarity) {
  return std::ranges::count(facts.towers, rarity,
                            [](const InventoryViza& tower) { return RarityRule::GetRarity(tower.VizaType); });
}

// Levels are converted with the tower's rarity before they are compared, because the conversion of
// ClassLevel depends on it. Without towers, the result is 0.
int HighestTowerLevel(const QuestFacts& facts) {
  int highest = 0;
  for (const InventoryViza& tower : facts.towers)
    highest =
        std::max(highest, RarityRule::GetVizaLevel(RarityRule::GetRarity(tower.VizaType), tower.ClassLevel));
  return highest;
}

}  // namespace

ProgressType QuestTypeToProgressType(QuestType type) {
  // All is excluded before the lookup, so it has no counter even if a ProgressType shares its
  // name.
  if (type == QuestType::All) return ProgressType::None;
  // If a type has a counter, the counter has the same name.
  return ValueOf<ProgressType>(NameOf(type)).value_or(ProgressType::None);
}

std::int64_t GetQuestProgress(const PlayerQuestSaga& saga, const QuestBase& quest, const QuestFacts& facts) {
  // A counter takes precedence, so a type listed in the switch below would stop using its case if
  // a ProgressType of the same name were added.
  if (const ProgressType counter = QuestTypeToProgressType(quest.type); counter != ProgressType::None) {
    const std::int64_t counted = facts.gameProgress.GetProgressValue(counter, quest.targetId);
    // Quests without a stored start value get 0 here. With a start of 40, a counter of 55 gives
    // 15, while a counter of 12 gives 12.
    const std::int64_t start = saga.GetMainQuestStartValue(quest.id);
    // If the quest was edited to use another counter, the start value still belongs to the old counter. So it
    // may be higher than the new counter's value.
    return start <= counted ? counted - start : counted;
  }
  switch (quest.type) {
    case QuestType::AnyTowerClassLevel:
      return HighestTowerLevel(facts);
    case QuestType::AchievePvpTier:
      return TrophyRule::GetTier(facts.battleTrophy);
    case QuestType::BeginingOfQuest:
    case QuestType::BeginingOfDailyQuest:
      // The fixed 1 means that a target value of 1 is met at once.
      return 1;
    case QuestType::CollectCommonTowers:
      return CountTowersOfRarity(facts, Rarity::Common);
    case QuestType::CollectRareTowers:
      return CountTowersOfRarity(facts, Rarity::Rare);
    case QuestType::CollectEpicTowers:
      return CountTowersOfRarity(facts, Rarity::Epic);
    case QuestType::CollectLegendTowers:
      return CountTowersOfRarity(facts, Rarity::Legend);
    case QuestType::EquipNormalTower:
      return facts.equippedTowerCount;
    case QuestType::MaximumCoopWave:
      return facts.maxCoopWave;
    case QuestType::TryBattleBoost:
      return facts.battleBoostsTried;
    default:
      return 0;
  }
}

// targetId is read as a boss only for this type, since for others it needn't be a BossType value.
std::string_view GetTargetObjectString(QuestType type, int targetId) {
  return type == QuestType::KillBossSpecificCount ? Texts::bossDescs[static_cast<BossType>(targetId)].name
                                                  : std::string_view();
}

std::string GetQuestText(const QuestBase& quest) {
  return Format(Texts::questTypeToStringMap[quest.type], Texts::GetCommonInt(quest.targetValue),
                GetTargetObjectString(quest.type, quest.targetId));
}

// The name is built from the enumerator, as in questtype_equipnormaltower, so renaming an
// enumerator also changes the sprite that is looked for.
std::string GetQuestTypeSprite(QuestType type) { return "questtype_" + ToLower(NameOf(type)); }
std::string GetNewQuestTypeSprite(NewQuestType type) { return "newquesttype_" + ToLower(NameOf(type)); }

}  // namespace QuestHelper
}  // namespace Viza
