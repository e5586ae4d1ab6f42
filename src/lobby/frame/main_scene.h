#pragma once
#include "core/badges/ui_notification_manager.h"
#include "core/scenes/base_scene.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"

namespace Viza {

/// The place after the sign-in until the lobby stands: shows the player's record, and opens whatever the
/// application has to show.
class MainScene : public BaseScene, public INotificationTarget {
 public:
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnEscapeButtonClicked() override;

  bool IsValid() const override { return true; }
  void NoticeEach(NotificationType type, int index, int count) override;
  void NoticeTypeSum(const std::vector<NotificationType>&, int) override {}
  void NoticeTypeIndexRange(NotificationType, int, int, int) override {}

 private:
  void ShowPlayer();
  void ShowDeck();

  void OnAlert();
  void OnQuestion();
  void OnDiamonds();
  void OnSpinner();
  void OnToast();
  void OnSound();
  void OnBadge();
  void OnReward();
  void OnLoading();
  void OnBattleLoading();
  void OnMirrorLoading();
  void OnProgressLoading();
  void OnChangeTower(int slot);
  void OnNextLanguage();
  void OnMusicVolume(float volume);

  Ref<Label> nameText, trophyText, coinText, diamondText, languageText, badgeText;
  Ref<SceneObject> badge;
  std::vector<Ref<Image>> deck;
  Ref<Slider> musicSlider;
  Ref<Popup> m_exitQuestion;  // while it is open
  COMPONENT(MainScene, BaseScene, nameText, trophyText, coinText, diamondText, languageText, badgeText, badge,
            deck, musicSlider, OnAlert, OnQuestion, OnDiamonds, OnSpinner, OnToast, OnSound, OnBadge,
            OnReward, OnLoading, OnBattleLoading, OnMirrorLoading, OnProgressLoading, OnChangeTower,
            OnNextLanguage)
};

}  // namespace Viza
