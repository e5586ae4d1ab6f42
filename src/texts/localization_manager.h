#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/world.h"
#include "rules/localized_text.h"
#include "rules/time_helper.h"

namespace Viza {

/// Chooses the language of the interface, and writes what depends on a language beside the texts: dates,
/// ordinal numbers and a few exceptions of layout.
class LocalizationManager {
 public:
  /// The preference that keeps the language's name.
  static constexpr std::string_view PrefsKey = "LastSavedVimoLanguage";

  static VimoLanguage CurrentSystemLanguage();
  /// The one that the player chose last on this device, or else the device's.
  static VimoLanguage StartLanguage();
  /// The language for a locale such as "zh_TW.UTF-8"; English without texts of its own.
  static VimoLanguage LanguageOfLocale(std::string_view locale);

  /// All texts are in this language from the next read on.
  static void SetupTextData(VimoLanguage language);

  /// The language in the player's record, which may differ from that of the texts; none without a record.
  static inline const PerWorld<std::optional<VimoLanguage>> playerLanguage;

  static bool IsForcedDisableWordWraping();
  /// Korean letters need more room between them.
  static bool IsWideCharacterSpacing() { return playerLanguage.Get() == VimoLanguage::Korean; }
  static bool MustShowRefundNotice() { return playerLanguage.Get() == VimoLanguage::Korean; }

  static std::string_view GetLanguageText(VimoLanguage language);
  static std::string_view GetLocalizedText(VimoLanguage language, std::span<const LocalizedText> texts,
                                           std::string_view defaultText);

  /// As the language writes it, in UTC; the next two say what it is of something.
  static std::string GetLocalizedDateTime(VimoLanguage language, DateTime time);
  static std::string GetLocalizedStartDate(VimoLanguage language, DateTime time);
  static std::string GetLocalizedEndDate(VimoLanguage language, DateTime time);

  /// "1st", "2nd": by the rule of the player's language, in the words of the current one.
  static std::string GetOridinal(std::int32_t number);
};

}  // namespace Viza
