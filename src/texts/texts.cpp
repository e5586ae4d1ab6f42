#include "texts/texts.h"

#include <utility>

#include "engine/letters.h"
#include "rules/rewards/chest_type_helper.h"
#include "rules/towers/viza_type.h"

namespace Viza {

void Texts::Install(VimoLanguage language) {
  s_table.Get() = &TextTableOf(language);
  s_isInstalled.Get() = true;
}

std::array<Texts::Producer, 18> Texts::loadingHints() {
  return []<std::size_t... i>(std::index_sequence<i...>) {
    constexpr auto kFirst = static_cast<std::size_t>(TextKey::loadingHints1);
    return std::array<Producer, 18>{+[] { return Get(static_cast<TextKey>(kFirst + i)); }...};
  }
  (std::make_index_sequence<18>());
}

std::span<const Texts::Producer, 3> Texts::DailyQuestSaying() {
  static constexpr Producer kSayings[] = {dailyQuestSaying1, dailyQuestSaying2, dailyQuestSaying3};
  return kSayings;
}

std::span<const Texts::Producer, 3> Texts::DailyShopSaying() {
  static constexpr Producer kSayings[] = {dailyShopSaying1, dailyShopSaying2, dailyShopSaying3};
  return kSayings;
}

std::span<const Texts::Producer, 3> Texts::AttendancePopupSaying() {
  static constexpr Producer kSayings[] = {attendancePopupSaying1, attendancePopupSaying2,
                                          attendancePopupSaying3};
  return kSayings;
}

std::string_view Texts::GetTutorialText(TutoTextKey key) {
  static const PerWorld<const TextTable*> s_tutorialTable{nullptr};
  const TextTable*& table = s_tutorialTable;
  if (!table) table = s_table;
  return (*table)[static_cast<std::size_t>(TextKey::tutorialTexts_1_10) + static_cast<std::size_t>(key)];
}

Texts::VizaInfo Texts::GetVizaInfo(VizaType type) {
  static constexpr VizaInfo kEmptyViza{.fullName = {}, .name = "타워", .desc = "-"};
  return vizaInfos.Contains(type) ? vizaInfos[type] : kEmptyViza;
}

std::string_view Texts::GetChestName(std::string_view nameOrId) {
  return GetChestName(ChestTypeHelper::GetChestType(nameOrId));
}

std::string_view Texts::GetConditionalName(std::string_view id) {
  const std::size_t dot = id.find('.');
  if (dot == id.npos) return {};
  for (const auto& [type, name] : kValues<VizaType>)
    if (HaveSameLetters(name, id.substr(0, dot))) return GetVizaInfo(type).name;
  return {};
}

}  // namespace Viza
