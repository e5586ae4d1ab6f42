#include "lobby/frame/main_scene.h"

#include "battle/loading/battle_loading_screen.h"
#include "battle/loading/mirror_loading_screen.h"
#include "core/app_service.h"
#include "core/images/picture_names.h"
#include "core/loading/home_loading_screen.h"
#include "core/loading/loading_screen.h"
#include "core/loading/progress_loading_screen.h"
#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/popups/use_dia_popup.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/screen_off_time_controller.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/rewards/added_results.h"
#include "texts/localization_manager.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(MainScene);

using SceneType = ScreenOffTimeController::SceneType;

void MainScene::OnCreated() {
  BaseScene::OnCreated();
  ScreenOffTimeController::OnSceneCreated(SceneType::MainScene);
}

void MainScene::OnStarted() {
  const auto counterChanged = [this](const PlayerDataChangeArgument&) { ShowPlayer(); };
  PlayerDataManager::instance().OnCoinsChanged.Add(this, counterChanged);
  PlayerDataManager::instance().OnDiamondsChanged.Add(this, counterChanged);
  AuthManager::instance().OnPlayerDataChanged.Add(this, &MainScene::ShowPlayer);
  PlayerData::instance().SelectDeckIndexChanged.Add(this, [this](int) { ShowDeck(); });
  AppService::UINotification().SubscribeEach(NotificationType::InboxUnread, 0, this);
  musicSlider->SetSilently(SoundManager::instance()->MusicVolume());
  musicSlider->onChanged.Add(this, &MainScene::OnMusicVolume);
  ShowPlayer();
  ShowDeck();
  NoticeEach(NotificationType::InboxUnread, 0,
             AppService::UINotification().RequestCacheEach(NotificationType::InboxUnread, 0));
  if (HomeLoadingScreen* title = HomeLoadingScreen::instance()) title->SetSceneReady(1);
  if (LoadingScreen::IsValueCreated()) LoadingScreen::instance()->SetSceneReady(1);
}

void MainScene::OnDestroyed() {
  if (AppService::IsValueCreated()) AppService::UINotification().UnSubscribeAtTarget(this);
  ScreenOffTimeController::OnSceneDestroyed(SceneType::MainScene);
  BaseScene::OnDestroyed();
}

void MainScene::OnEscapeButtonClicked() {
  if (m_exitQuestion) return m_exitQuestion->Close();
  if (Popup* popup = GetCurrentPopup()) return popup->OnEscapeButtonClicked();
  OpenPopup<YesNoPopup>([this](YesNoPopup& popup) {
    m_exitQuestion = &popup;
    popup.SetPopup(Texts::exitGamePopupTitle(), Texts::exitGamePopupBody());
    popup.onYes.Add(this, [] { AppService::instance()->Quit(); });
    popup.onClose.Add(this, [this] { m_exitQuestion = nullptr; });
  });
}

// ---- The player

void MainScene::ShowPlayer() {
  const PlayerData& player = PlayerData::instance();
  nameText->text =
      player.player.nickname.empty() ? std::string(Texts::makeNickNameSample()) : player.player.nickname;
  trophyText->text = ToText(player.BattleTrophy(), "N0");
  coinText->text = ToText(player.Coins(), "N0");
  diamondText->text = ToText(player.Diamonds(), "N0");
  languageText->text = LocalizationManager::GetLanguageText(player.Language());
}

void MainScene::ShowDeck() {
  const Deck* current = PlayerData::instance().CurrentDeck();
  for (std::size_t slot = 0; slot < deck.size(); ++slot) {
    const bool isFilled = current && slot < current->Dices.size();
    deck[slot]->sprite =
        isFilled ? Sprite(PictureNames::TowerCard(current->Dices[slot])) : Sprite("panel/well");
  }
}

/// The next of the player's towers that is not on the deck takes the slot.
void MainScene::OnChangeTower(int slot) {
  PlayerData& player = PlayerData::instance();
  const Deck* current = player.CurrentDeck();
  if (!current || slot >= static_cast<int>(current->Dices.size())) return;
  std::vector<InventoryViza> towers = player.NormalTowers();
  const auto now =
      std::ranges::find(towers, current->Dices[static_cast<std::size_t>(slot)], &InventoryViza::VizaType);
  std::ranges::rotate(towers, now);
  const auto isFree = [&](const InventoryViza& tower) { return !player.IsOnCurrentDeck(tower.VizaType); };
  const auto next = std::ranges::find_if(towers, isFree);
  if (next == towers.end()) return ToastMessage::instance()->ShowMessageWithSound(Texts::lackOfTowersTitle());
  player.UpdateDeck(slot, next->VizaType);
  PlaySound("EquipTowerToBag");
}

void MainScene::OnNextLanguage() {
  PlayerData& player = PlayerData::instance();
  const int next = static_cast<int>(player.Language()) % static_cast<int>(VimoLanguage::Russian) + 1;
  player.SetLanguage(static_cast<VimoLanguage>(next));
  Preferences::SetText(LocalizationManager::PrefsKey, NameOf(player.Language()));
  player.Save("settings");
  ShowPlayer();
}

void MainScene::OnMusicVolume(float volume) { SoundManager::instance()->SetMusicVolume(volume); }

void MainScene::NoticeEach(NotificationType, int, int count) {
  badge->SetActive(count > 0);
  badgeText->text = ToText(count);
}

// ---- What the application has to show

void MainScene::OnAlert() {
  OpenPopup<AlertPopup>([](AlertPopup& popup) {
    popup.SetTitle(Texts::versionCheckFail());
    popup.SetText(Texts::versionCheckFailDesc());
  });
}

void MainScene::OnQuestion() {
  OpenPopup<YesNoPopup>([this](YesNoPopup& popup) {
    popup.SetPopup(Texts::versionCheckSuggest(), Texts::versionCheckSuggestDesc());
    popup.onYes.Add(this, [] { PlaySound("Purchased"); });
  });
}

void MainScene::OnDiamonds() {
  OpenDiamondUsePopup(Texts::changeNickNameUseDia(), 50, [] { PlaySound("BuyByDiamond"); });
}

void MainScene::OnSpinner() {
  SpinnerPopup& spinner = OpenPopup<SpinnerPopup>();
  CallAfter(&spinner, 2, [&spinner] { spinner.Close(); });
}

void MainScene::OnToast() { ToastMessage::instance()->ShowMessageWithSound(Texts::notYetTryLater()); }
void MainScene::OnSound() { PlaySound("ChestUnboxLand"); }

void MainScene::OnBadge() {
  auto& badges = AppService::UINotification();
  badges.Publish(NotificationType::InboxUnread, 0,
                 badges.RequestCacheEach(NotificationType::InboxUnread, 0) + 1);
}

void MainScene::OnReward() {
  const AddedResult tower{.type = RewardType::Viza,
                          .towers = {{.towerType = VizaType::Blizzard, .amount = 3}}};
  const AddedResult chest{.type = RewardType::Chest,
                          .coin = 500,
                          .chestId = "gold",
                          .towers = {{.towerType = VizaType::Fire, .amount = 12}}};
  const AddedResult coins{.type = RewardType::Coin, .coin = 250};
  OnAddedResults({chest, tower, coins}, {}, nullptr, {}, {});
}

void MainScene::OnLoading() { LoadingScreen::instance()->LoadScene("MainScene"); }

/// A battle's screen turns itself off when the battle begins, which doesn't happen here.
template <class Screen>
static void ShowForAMoment() {
  Screen* screen = Screen::instance();
  screen->SetProgress(0.5f);
  CallAfter(screen, 2, [screen] { Destroy(&screen->Object()); });
}
void MainScene::OnBattleLoading() { ShowForAMoment<BattleLoadingScreen>(); }
void MainScene::OnMirrorLoading() { ShowForAMoment<MirrorLoadingScreen>(); }

void MainScene::OnProgressLoading() {
  auto* screen = ProgressLoadingScreen::instance();
  CallAfter(screen, 1.5f, [screen, token = screen->Append()] { screen->Remove(token); });
}

}  // namespace Viza
