#pragma once

#include <string_view>

#include "rules/battles/battle_types.h"
#include "rules/quests/quest_types.h"
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

enum class AttendanceType;
enum class ChestType;
enum class ShortChestType;

/// The texts of an enumeration's values in the current language. Each value has one text, or a struct of
/// several. For a value without a text, the result is empty.
template <class E, class Text = std::string_view>
struct EnumTexts {
  bool Contains(E value) const;
  Text operator[](E value) const;
};

namespace Texts {

struct VizaInfo {
  std::string_view fullName, name, desc;
};
struct BossDesc {
  std::string_view name, shortName, type, desc;
};
struct SkillTextInfo {
  std::string_view skillName, skillDesc;
};
struct KingTextInfo {
  std::string_view fullName, name, desc, attDesc;
};

// Used like arrays: chestNames[ChestType::Card].
inline constexpr EnumTexts<AdditionalType> vizaInfoAdditionals{};
inline constexpr EnumTexts<SkillCategory> skillCategoryToStringMap{};
inline constexpr EnumTexts<SkillEffectType> skillEffectTypeToStringMap{};
inline constexpr EnumTexts<Family> vizaInfoTypes{};
inline constexpr EnumTexts<Target> vizaInfoTargets{};
inline constexpr EnumTexts<ChestType> chestNames{};
inline constexpr EnumTexts<ShortChestType> shortChestNames{};
inline constexpr EnumTexts<QuestType> questTypeToStringMap{};
inline constexpr EnumTexts<NewQuestType> newQuestTypeToStringMap{};
inline constexpr EnumTexts<SevenDaysMissionType> sevenDaysMissionTypeToStringMap{};
inline constexpr EnumTexts<AchievementType> achievementTypeToStringMap{};
inline constexpr EnumTexts<BossType, BossDesc> bossDescs{};
inline constexpr EnumTexts<VimoSkill, SkillTextInfo> skillInfos{};
inline constexpr EnumTexts<KingTowerType, KingTextInfo> kingInfos{};
inline constexpr EnumTexts<VizaType, VizaInfo> vizaInfos{};
inline constexpr EnumTexts<PhotonRegion> photonRegions{};
inline constexpr EnumTexts<Gimmick::Types> gimmickTypes{};
inline constexpr EnumTexts<ItemTypes> gimmickItemTypes{};
inline constexpr EnumTexts<AttendanceType> attendanceTypes{};

VizaInfo GetVizaInfo(VizaType type);
inline KingTextInfo GetKingTextInfo(KingTowerType type) { return kingInfos[type]; }
inline std::string_view GetChestName(ChestType type) { return chestNames[type]; }
/// Returns the displayed name of the chest with this id or name.
std::string_view GetChestName(std::string_view nameOrId);
std::string_view chestTypeCard();
inline std::string_view GetShortChestName(ShortChestType type) { return shortChestNames[type]; }
std::string_view GetShortChestName(std::string_view nameOrId);
/// Returns the name of the tower in an id such as "fire.3"; empty if the id has no dot or no such tower
/// exists.
std::string_view GetConditionalName(std::string_view id);

}  // namespace Texts

}  // namespace Viza
