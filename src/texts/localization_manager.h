#pragma once
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/world.h"
#include "rules/localized_text.h"
#include "rules/time_helper.h"

namespace Viza {

/// Sets the language of the interface, and formats dates and ordinal numbers.
class LocalizationManager {
 public:
  /// The preference that stores the name of the language.
  static constexpr std::string_view PrefsKey = "LastSavedVimoLanguage";

  static VimoLanguage CurrentSystemLanguage();
  /// Returns the language that was last used on this device, or the system's language if there is none.
  static VimoLanguage GetInitialLanguage();
  /// Returns the language for a locale such as "zh_TW.UTF-8", or English if the game isn't translated into
  /// it.
  static VimoLanguage LanguageOfLocale(std::string_view locale);

  /// Sets the current language. Labels with an "@key" change at once.
  static void SetupTextData(VimoLanguage language);

  /// The language in the player's account; empty until the account is loaded.
  static inline const PerWorld<std::optional<VimoLanguage>> playerLanguage;

  static bool IsForcedDisableWordWraping();
  /// Whether labels need more space between characters, as in Korean.
  static bool IsWideCharacterSpacing() { return playerLanguage.Get() == VimoLanguage::Korean; }
  static bool MustShowRefundNotice() { return playerLanguage.Get() == VimoLanguage::Korean; }

  static std::string_view GetLanguageText(VimoLanguage language);
  static std::string_view GetLocalizedText(VimoLanguage language, std::span<const LocalizedText> texts,
                                           std::string_view defaultText);

  /// Formats the time in UTC. GetLocalizedStartDate and GetLocalizedEndDate add a prefix such as "Start: ".
  static std::string GetLocalizedDateTime(VimoLanguage language, DateTime time);
  static std::string GetLocalizedStartDate(VimoLanguage language, DateTime time);
  static std::string GetLocalizedEndDate(VimoLanguage language, DateTime time);

  /// Returns "1st", "2nd" and so on in the current language. Returns the number alone while `playerLanguage`
  /// is empty.
  static std::string GetOridinal(std::int32_t number);
};

}  // namespace Viza
