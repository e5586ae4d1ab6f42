/*
 * Checks how the game changes its language: a click on a language asks for confirmation, the
 * choice is saved on the server, and only then is it applied by restarting the lobby. Several
 * tests replace the transport of the account client to lose requests or replies, and compare the
 * language in the account, the preferences and the texts afterwards. The rest checks the popup's
 * layout and the order in which languages are offered. Transports have to be replaced before the
 * language is chosen, since confirming sends the request.
 */
#include "popups/account/lang_selection_popup.h"

#include "core/popups/yes_no_popup.h"
#include "engine/device/preferences.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "texts/account.h"
#include "texts/languages.h"
#include "texts/localization_manager.h"

namespace Viza {
namespace {

using LanguageSelection = InTheLobby;

/// Chooses the language in the popup and confirms it.
void ChooseLanguage(VimoLanguage language) {
  // The language must have a button and must differ from the current one, because otherwise no
  // question appears.
  auto& popup = Spotlight::sceneCommand()->OpenPopup<LangSelectionPopup>();
  std::vector<LanguageButton*> buttons;
  popup.Object().CollectHereAndBelow(buttons);
  (*std::ranges::find(buttons, language, &LanguageButton::LangType))->Click();
  // No frame runs after the click, so the question has to open within Click() itself.
  dynamic_cast<YesNoPopup&>(*Spotlight::sceneCommand()->GetCurrentPopup()).OnYes();
}

TEST_F(LanguageSelection, ChangingTheLanguageWarnsAndRestartsTheGame) {
  player.SetLanguage(VimoLanguage::English);
  auto& popup = Spotlight::sceneCommand()->OpenPopup<LangSelectionPopup>();
  Wait(0.5f);
  const auto buttons = AllActiveIn<LanguageButton>(popup.Object());
  const auto findButton = [&](VimoLanguage language) {
    return *std::ranges::find(buttons, language, &LanguageButton::LangType);
  };
  findButton(VimoLanguage::English)->Click();
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "LangSelectionPopup") << "the language is already in use";
  findButton(VimoLanguage::German)->Click();
  Wait(0.5f);
  ASSERT_EQ(FrontPopupName(), "YesNoPopup");
  // The click alone changes nothing. The language stays until the player confirms.
  EXPECT_EQ(player.Language(), VimoLanguage::English);
  // A Ref becomes false when its object is destroyed. An expired reference together with a new
  // instance proves that the scene was loaded again.
  const Ref<MainScene> before = MainScene::Instance();
  static_cast<YesNoPopup*>(Spotlight::sceneCommand()->GetCurrentPopup())->OnYes();
  Wait(6);
  EXPECT_FALSE(before);
  EXPECT_TRUE(MainScene::Instance());
  EXPECT_EQ(player.Language(), VimoLanguage::German);
  EXPECT_EQ(Preferences::GetText(LocalizationManager::PrefsKey), "German");
  EXPECT_EQ(Texts::language(), "Sprache");
}

/// If the server can't be reached, the game keeps the old language.
TEST_F(LanguageSelection, ALanguageThatCannotBeSavedIsNotApplied) {
  player.SetLanguage(VimoLanguage::English);
  // Answers at once with an empty reply, which the game treats as a failed request.
  AccountClient::Instance().SetTransport([](const auto&, const auto& done) { done({}); });
  ChooseLanguage(VimoLanguage::German);
  // Leaves enough time for the game to stop retrying and show the alert.
  Wait(21);
  EXPECT_EQ(FrontPopupName(), "AlertPopup");
  EXPECT_EQ(Preferences::GetText(LocalizationManager::PrefsKey), "English");
  EXPECT_EQ(Texts::language(), "Language");
  // The failed requests leave errors behind, which are expected in this test.
  errors.clear();
}

/// The server saves the new language, but its reply is lost. The game then has to restore the old language on
/// the server.
TEST_F(LanguageSelection, AFailedLanguageChangeIsUndoneOnTheServer) {
  player.SetLanguage(VimoLanguage::English);
  // The request reaches the server and takes effect there, but the game receives an empty reply.
  // The callback is copied into the inner function because the reply arrives after this one has
  // returned.
  AccountClient::Instance().SetTransport([&](ServiceRequest request, const auto& done) {
    services.QueueRequest(std::move(request), [done](const ServiceReply&) { done({}); });
  });
  ChooseLanguage(VimoLanguage::German);
  Wait(21);
  ASSERT_EQ(FrontPopupName(), "AlertPopup");
  // From here on replies arrive again, and the game has time to send the old language.
  services.Connect(world);
  Wait(20);
  // Reads the account from the server again, as the game's own copy could be right while the
  // server still has German.
  ReloadAccount();
  EXPECT_EQ(player.Language(), VimoLanguage::English);
  errors.clear();
}

/// When the player changes the language on another device, the lobby restarts. Otherwise it would show texts
/// in both languages.
TEST_F(LanguageSelection, ALanguageSetOnAnotherDeviceRestartsTheLobby) {
  const Ref<MainScene> before = MainScene::Instance();
  PlayerData_Settings settings = player.settings;
  settings.language = static_cast<int>(VimoLanguage::German);
  // Delivers the record as a change from outside, without the popup and its confirmation.
  ChangeRecord(PlayerDataKey::settings, settings);
  Wait(6);
  EXPECT_FALSE(before);
  EXPECT_TRUE(MainScene::Instance());
  EXPECT_EQ(player.Language(), VimoLanguage::German);
}

/// Older settings are still waiting to be saved when the player chooses the language. They must not overwrite
/// the new language.
TEST_F(LanguageSelection, ANewLanguageIsNotUndoneByAnOlderSetting) {
  player.SetLanguage(VimoLanguage::English);
  AccountClient::Instance().SetTransport([](const auto&, const auto& done) { done({}); });
  // This save still contains English and keeps failing, so it is pending when German is chosen 14
  // seconds later.
  player.Save(PlayerDataKey::settings);
  Wait(14);
  ChooseLanguage(VimoLanguage::German);
  // The connection returns after 8 seconds, well before the 21 seconds after which the tests above
  // expect the change to be given up. Both saves can then succeed, and German has to win.
  Wait(8);
  services.Connect(world);
  Wait(12);
  EXPECT_EQ(player.Language(), VimoLanguage::German);
  errors.clear();
}

TEST_F(LanguageSelection, ThePopupHasSpaceForEachLanguage) {
  auto& popup = Spotlight::sceneCommand()->OpenPopup<LangSelectionPopup>();
  Wait(0.5f);
  const SceneObject& window = popup.Object();
  const auto buttons = AllActiveIn<LanguageButton>(window);
  EXPECT_EQ(buttons.size(), Languages().size());
  constexpr float kWindowBorder = 50, kMinScreenHeight = 1440;  // in canvas units
  for (const LanguageButton* button : buttons) {
    const SceneObject& object = button->Object();
    // Takes the lower edge of the button from its own space through world space into that of the
    // window. Y grows upwards, so a larger value is further from the window's lower border.
    const float bottom = (window.ToWorld().Inverse() * object.ToWorld() * Vec2{0, object.LocalBox().y}).y;
    EXPECT_GT(bottom, window.LocalBox().y + kWindowBorder) << NameOf(button->LangType());
  }
  EXPECT_LT(window.Size().y, kMinScreenHeight) << "the window is too high: give the buttons a third column";
}

TEST(Languages, StartWithTheDeviceLanguage) {
  using enum VimoLanguage;
  const auto order = [](VimoLanguage systemLanguage) {
    auto languages = SortLanguagesFor(systemLanguage);
    // Ignores languages that are added to VimoLanguage later.
    std::erase_if(languages, [](VimoLanguage one) { return one > Russian; });
    return languages;
  };
  // The device language comes first. On a Korean device English follows directly, and Japanese
  // comes last.
  EXPECT_EQ(order(Korean), (std::vector{Korean, English, German, French, Spanish, Portuguese, Russian,
                                        Simplified, Traditional, Japanese}));
  // The rest is not a fixed list: on an English device, French comes before German and Korean
  // moves almost to the end.
  EXPECT_EQ(order(English), (std::vector{English, French, German, Spanish, Portuguese, Russian, Simplified,
                                         Traditional, Korean, Japanese}));
  // The other Chinese script comes second, even before English.
  EXPECT_EQ(order(Traditional), (std::vector{Traditional, Simplified, Korean, English, German, French,
                                             Spanish, Portuguese, Russian, Japanese}));
}

}  // namespace
}  // namespace Viza
