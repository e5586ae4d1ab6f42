#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

#include "engine/world.h"
#include "rules/battles/battle_types.h"
#include "rules/clan_types.h"
#include "rules/language.h"
#include "rules/quests/attendance_types.h"
#include "rules/quests/quest_types.h"
#include "rules/rewards/chest_types.h"
#include "rules/towers/skill_types.h"
#include "rules/towers/tower_types.h"
#include "texts/enum_texts.h"
#include "texts/text_producer.h"
#include "texts/text_table.h"
#include "texts/tuto_text_key.h"

namespace Viza {

enum class AdBuffTypes;
enum class AdProductTypes;

/// Gives every text of the interface in the current language. A text may hold items such as {0}, which the
/// caller fills with Format, and tags of the label.
class Texts {
 public:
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
  using Producer = TextProducer;

  /// Makes a language the current one for all texts.
  static void Install(VimoLanguage language);
  /// Whether a language was chosen yet; until then the texts are English.
  static bool IsInstalled() { return s_isInstalled; }

  static std::string_view Get(TextKey key) { return (*s_table.Get())[static_cast<std::size_t>(key)]; }

#define KEY(name) \
  static std::string_view name() { return Get(TextKey::name); }
#include "texts/keys.inc"

  // Texts under a second name.
  static std::string_view popupProfileLeagueStatBestTrophy() { return "Best Trophy"; }
  static std::string_view popupProfileLeagueStatBestSeasonTrophy() { return "Best Season Trophy"; }
  static std::string_view clanError_failedSetInfoObject() { return clanError_failedCreateClan(); }
  static std::string_view clanError_failedCreateDynamoDB() { return clanError_failedCreateClan(); }
  static std::string_view chestTypeCard() { return Get(TextKey::ChestType_Card); }
  static std::string_view questRefreshAdPopup_Title() { return Get(TextKey::QuestRefreshAdPopup_Title); }
  static std::string_view questRefreshAdPopup_Desc() { return Get(TextKey::QuestRefreshAdPopup_Desc); }
  static std::string_view questRefreshAtTime() { return Get(TextKey::QuestRefreshAtTime); }
  static std::string_view questYellowComplete() { return Get(TextKey::QuestYellowComplete); }
  static std::string_view season_end_title() { return leaderboardSeasonEnd(); }

  // Lists to choose from.
  static std::array<Producer, 18> loadingHints();
  static std::span<const Producer, 3> DailyQuestSaying();
  static std::span<const Producer, 3> DailyShopSaying();
  static std::span<const Producer, 3> AttendancePopupSaying();

  /// A line of the first battle, in the language of the first line that was asked for.
  static std::string_view GetTutorialText(TutoTextKey key);

  // Texts of an enumeration's values: chestNames[ChestType::Card].
  static constexpr EnumTexts<AdditionalType> vizaInfoAdditionals{};
  static constexpr EnumTexts<SkillCategory> skillCategoryToStringMap{};
  static constexpr EnumTexts<SkillEffectType> skillEffectTypeToStringMap{};
  static constexpr EnumTexts<Family> vizaInfoTypes{};
  static constexpr EnumTexts<Target> vizaInfoTargets{};
  static constexpr EnumTexts<ChestType> chestNames{};
  static constexpr EnumTexts<ShortChestType> shortChestNames{};
  static constexpr EnumTexts<QuestType> questTypeToStringMap{};
  static constexpr EnumTexts<NewQuestType> newQuestTypeToStringMap{};
  static constexpr EnumTexts<SevenDaysMissionType> sevenDaysMissionTypeToStringMap{};
  static constexpr EnumTexts<AchievementType> achievementTypeToStringMap{};
  static constexpr EnumTexts<BossType, BossDesc> bossDescs{};
  static constexpr EnumTexts<VimoSkill, SkillTextInfo> skillInfos{};
  static constexpr EnumTexts<KingTowerType, KingTextInfo> kingInfos{};
  static constexpr EnumTexts<VizaType, VizaInfo> vizaInfos{};
  static constexpr EnumTexts<PhotonRegion> photonRegions{};
  static constexpr EnumTexts<Gimmick::Types> gimmickTypes{};
  static constexpr EnumTexts<ItemTypes> gimmickItemTypes{};
  static constexpr EnumTexts<AttendanceType> attendanceTypes{};

  static VizaInfo GetVizaInfo(VizaType type);
  static KingTextInfo GetKingTextInfo(KingTowerType type) { return kingInfos[type]; }
  static std::string_view GetChestName(ChestType type) { return chestNames[type]; }
  static std::string_view GetChestName(std::string_view nameOrId);
  static std::string_view GetShortChestName(ShortChestType type) { return shortChestNames[type]; }
  /// The name of the tower in an id such as "fire.3"; empty when the id has no second part.
  static std::string_view GetConditionalName(std::string_view id);

  // Tags and numbers.
  static std::string GetSizeTagged(std::string_view text, float scale);
  /// With thousands; rich text makes their commas smaller.
  static std::string GetCommonInt(std::int32_t value, bool richText = false);
  static std::string ToRoman(std::int32_t number);
  /// A name of the code as words: "Queens Legacy".
  static std::string SplitCamelCase(std::string_view name);
  static std::string RemoveLineFeed(std::string_view text);

  // Rarities. A custom text takes the place of the rarity's name.
  static std::string_view GetRarity(Rarity rarity);
  static std::string_view GetRarityTowerShort(Rarity rarity) { return GetRarity(rarity); }
  static std::string GetRarityTower(Rarity rarity);
  /// Whether a name is shown with a gradient instead of a colour.
  static bool GetGradientEnabled(Rarity rarity) { return rarity == Rarity::Legend; }
  static std::string GetColorTagged(Rarity rarity, std::string_view customString = {});
  static std::string GetColorTaggedAlt(Rarity rarity, std::string_view customString = {});
  static std::string GetRarityRichText(std::span<const Rarity> rarities);
  /// For patterns such as "{0} or {1}": the last name apart from the others.
  static void GetRarityRichTextAlt(std::span<const Rarity> rarities, std::string& first, std::string& last,
                                   float scale);

  // Times. Time stamps are Unix seconds.
  /// A countdown with small units: "25h 01min 01sec".
  static std::string GetTimeLeft(std::int32_t seconds);
  static std::string GetExpiredText(std::int32_t timestamp);
  static std::string GetEndsInText(std::int32_t timestamp);
  static std::string GetStartsInText(std::int32_t timestamp);
  static std::string GetEndedAtString(std::int32_t timestamp);

  // Ranks, clans and modes.
  static std::string GetOridinalRank(std::int32_t rank);
  static std::string_view GetClanRole(ClanRoles role);
  static std::string_view GetClanRole(std::string_view roleId);
  static std::string_view GetClanTypeText(ClanTypes type);
  static std::string GetGameModeString(GameMode mode);

  // Shop, skills and advertisements.
  static std::string_view GetDiamondItemName(std::int32_t amount);
  static std::string_view GetCoinItemName(std::int32_t amount);
  static std::string GetTierPackageName(std::int32_t tier);
  static std::string GetSpecialPackageName(std::int32_t level);
  static std::string_view GetOncePackageName(std::string_view packageId);
  static std::string_view GetSeasonPackageName(std::int32_t id);
  static std::string_view GetNormalTowerSkillTitle(NormalTowerSkillType skill);
  static std::string_view GetNormalTowerSkillDesc(NormalTowerSkillType skill);
  static std::string_view GetAdBuffTitle(AdBuffTypes buff);
  static std::string GetAdBuffDesc(AdBuffTypes buff, float factor);
  static std::string GetAdProductTitle(AdProductTypes product);

 private:
  static inline const PerWorld<const TextTable*> s_table{&kEnglishTexts};
  static inline const PerWorld<bool> s_isInstalled{false};
};

}  // namespace Viza
