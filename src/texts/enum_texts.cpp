#include "texts/enum_texts.h"

#include <algorithm>

#include "engine/string_utils.h"
#include "rules/quests/attendance_types.h"
#include "rules/quests/quest_kinds.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/rewards/chest_types.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/additional_type.h"
#include "rules/towers/viza_type.h"
#include "texts/localization_manager.h"
#include "texts/text_key.h"

namespace Viza {
namespace {

// The names that keys/values.inc uses.
using Gimmick::Types;
using ZERiror = VimoSkill;

constexpr auto kNoKey = TextKey::End;

/// Maps each value to the key of its text. If a value has several texts, this is the first one's key. The
/// other keys follow it directly.
template <class E>
constexpr auto kFirstKeys = [] {
  std::array<TextKey, kValues<E>.size()> keys;
  keys.fill(kNoKey);
  const auto add = [&keys]<class Other>(Other value, TextKey key) {
    if constexpr (std::same_as<Other, E>) {
      TextKey& first = keys[static_cast<std::size_t>(value)];
      if (first == kNoKey) first = key;
    }
  };
#define VALUE(enumeration, value) add(enumeration::value, TextKey::enumeration##_##value);
#define FIELD(enumeration, value, field) add(enumeration::value, TextKey::enumeration##_##value##_##field);
#include "texts/keys.inc"
  return keys;
}();

template <class E>
TextKey FirstKeyOf(E value) {
  const auto index = static_cast<std::size_t>(value);
  return index < kFirstKeys<E>.size() ? kFirstKeys<E>[index] : kNoKey;
}

template <class Text>
Text Read(TextKey first) {
  const auto field = [first](int index) {
    return Texts::Get(static_cast<TextKey>(static_cast<int>(first) + index));
  };
  if constexpr (std::same_as<Text, std::string_view>)
    return field(0);
  else if constexpr (std::same_as<Text, Texts::SkillTextInfo>)
    return {field(0), field(1)};
  else if constexpr (std::same_as<Text, Texts::VizaInfo>)
    return {field(0), field(1), field(2)};
  else
    return {field(0), field(1), field(2), field(3)};
}

}  // namespace

template <class E, class Text>
bool EnumTexts<E, Text>::Contains(E value) const {
  return FirstKeyOf(value) != kNoKey;
}

template <class E, class Text>
Text EnumTexts<E, Text>::operator[](E value) const {
  const TextKey first = FirstKeyOf(value);
  return first == kNoKey ? Text{} : Read<Text>(first);
}

template struct EnumTexts<AdditionalType>;
template struct EnumTexts<SkillCategory>;
template struct EnumTexts<SkillEffectType>;
template struct EnumTexts<Family>;
template struct EnumTexts<Target>;
template struct EnumTexts<ChestType>;
template struct EnumTexts<ShortChestType>;
template struct EnumTexts<QuestType>;
template struct EnumTexts<NewQuestType>;
template struct EnumTexts<SevenDaysMissionType>;
template struct EnumTexts<AchievementType>;
template struct EnumTexts<BossType, Texts::BossDesc>;
template struct EnumTexts<VimoSkill, Texts::SkillTextInfo>;
template struct EnumTexts<KingTowerType, Texts::KingTextInfo>;
template struct EnumTexts<VizaType, Texts::VizaInfo>;
template struct EnumTexts<PhotonRegion>;
template struct EnumTexts<Gimmick::Types>;
template struct EnumTexts<ItemTypes>;
template struct EnumTexts<AttendanceType>;

Texts::VizaInfo Texts::GetVizaInfo(VizaType type) {
  static constexpr VizaInfo kUnknownTowerInfo{.fullName = {}, .name = "타워", .desc = "-"};
  return vizaInfos.Contains(type) ? vizaInfos[type] : kUnknownTowerInfo;
}

/// Returns a chest's name from the content. Empty if the name has to come from the language tables.
static std::string_view TitleOfChest(std::string_view nameOrId) {
  const std::vector<ChestItem>& chests = TitleData::instance().garage().chestItems;
  const auto chest = std::ranges::find_if(
      chests, [=](const ChestItem& each) { return each.id == nameOrId || each.name == nameOrId; });
  if (chest == chests.end()) return {};
  if (chest->titles.empty() && ChestTypeHelper::FindChestType(chest->id)) return {};
  const VimoLanguage language = LocalizationManager::playerLanguage.Get().value_or(VimoLanguage::English);
  return LocalizationManager::GetLocalizedText(language, chest->titles, chest->name);
}

std::string_view Texts::GetChestName(std::string_view nameOrId) {
  const std::string_view title = TitleOfChest(nameOrId);
  return title.empty() ? GetChestName(ChestTypeHelper::GetChestType(nameOrId)) : title;
}

std::string_view Texts::GetShortChestName(std::string_view nameOrId) {
  const std::string_view title = TitleOfChest(nameOrId);
  if (!title.empty()) return title;
  return GetShortChestName(static_cast<ShortChestType>(ChestTypeHelper::GetChestType(nameOrId)));
}

std::string_view Texts::chestTypeCard() { return chestNames[ChestType::Card]; }

std::string_view Texts::GetConditionalName(std::string_view id) {
  const std::size_t dot = id.find('.');
  if (dot == id.npos) return {};
  for (const auto& [type, name] : kValues<VizaType>)
    if (EqualsIgnoreCase(name, id.substr(0, dot))) return GetVizaInfo(type).name;
  return {};
}

}  // namespace Viza
