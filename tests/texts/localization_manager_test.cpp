#include "texts/localization_manager.h"

#include "fixtures/one_world.h"

namespace Viza {
namespace {

class LocalizationManagerTest : public OneWorld {};

TEST_F(LocalizationManagerTest, FindsTheLanguageOfTheDevice) {
  const std::pair<std::string_view, VimoLanguage> cases[] = {{"fr_CA.UTF-8", VimoLanguage::French},
                                                             {"zh_TW", VimoLanguage::Traditional},
                                                             {"zh_SG.UTF-8", VimoLanguage::Simplified},
                                                             {"zh", VimoLanguage::English},
                                                             {"xx_XX", VimoLanguage::English},
                                                             {"C", VimoLanguage::English},
                                                             {"", VimoLanguage::English}};
  for (const auto& [locale, language] : cases)
    EXPECT_EQ(LocalizationManager::LanguageOfLocale(locale), language) << locale;
}

TEST_F(LocalizationManagerTest, FormatsDates) {
  const DateTime time = TimeHelper::ToDateTimeIso8601Format("2025-02-03T14:05Z");
  const std::pair<VimoLanguage, std::string_view> cases[] = {
      {VimoLanguage::English, "Start: Mon, 3 Feb 14:05 GMT"},
      {VimoLanguage::Japanese, "開始：2月 3日 14:05 GMT"},
      {VimoLanguage::Korean, "시작: 2월 3일 14:05 GMT"},
      {VimoLanguage::German, "Anfang: Mo, 3. Feb 14:05 GMT"},
      {VimoLanguage::Russian, "Начало: 3 фев 14:05 по Гринвичу"},
      {static_cast<VimoLanguage>(99), "Start: Mon, 3 Feb 14:05 GMT"}};
  for (const auto& [language, text] : cases)
    EXPECT_EQ(LocalizationManager::GetLocalizedStartDate(language, time), text);
}

TEST_F(LocalizationManagerTest, OrdinalsFollowThePlayersLanguage) {
  EXPECT_EQ(LocalizationManager::GetOridinal(1), "1");  // the player's language isn't known yet
  LocalizationManager::playerLanguage.Get() = VimoLanguage::English;
  for (const auto& [number, text] : {std::pair{1, "1st"},
                                     {2, "2nd"},
                                     {4, "4th"},
                                     {11, "11th"},
                                     {13, "13th"},
                                     {21, "21st"},
                                     {103, "103rd"}})
    EXPECT_EQ(LocalizationManager::GetOridinal(number), text);
  LocalizationManager::playerLanguage.Get() = VimoLanguage::German;
  EXPECT_EQ(LocalizationManager::GetOridinal(21), "21th");
}

TEST_F(LocalizationManagerTest, AsianLanguagesChangeWrappingAndSpacing) {
  using Manager = LocalizationManager;
  EXPECT_FALSE(Manager::IsWideCharacterSpacing() || Manager::IsForcedDisableWordWraping())
      << "the player's language isn't known yet";
  Manager::playerLanguage.Get() = VimoLanguage::Japanese;
  EXPECT_TRUE(Manager::IsForcedDisableWordWraping());
  EXPECT_FALSE(Manager::IsWideCharacterSpacing());
  Manager::playerLanguage.Get() = VimoLanguage::Korean;
  EXPECT_TRUE(Manager::IsForcedDisableWordWraping() && Manager::IsWideCharacterSpacing());
}

TEST_F(LocalizationManagerTest, FindsTheTextForALanguage) {
  const LocalizedText texts[] = {{VimoLanguage::French, "un"}, {VimoLanguage::French, "deux"}};
  EXPECT_EQ(LocalizationManager::GetLocalizedText(VimoLanguage::French, texts, "one"), "un");
  EXPECT_EQ(LocalizationManager::GetLocalizedText(VimoLanguage::German, texts, "one"), "one");
}

}  // namespace
}  // namespace Viza
