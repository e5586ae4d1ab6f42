#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/dungeons/dungeon_types.h"

namespace Viza {

class DungeonHearts;
class DungeonRewards;

/// Lets the player start a dungeon game. Shows the number of waves and the rewards, and offers a choice of
/// decks and partners. If the player has no heart, they can get one for diamonds or for watching an
/// advertisement. For a locked dungeon, the popup shows the reason.
class DungeonMatchingPopup : public Popup {
 public:
  /// Opens the popup for a dungeon. Also requests the current title data, because the dungeons may have
  /// changed since the lobby opened.
  static void Open(const std::string& dungeonId, int dungeonLevel);
  /// Opens the popup with the reason why the dungeon is locked.
  static void OpenLocked(const std::string& dungeonId, int dungeonLevel);
  static bool IsLocked(const std::string& dungeonId);

  void SetPopup(const std::string& dungeonId, int dungeonLevel);
  void SetPopupWithLockedStage(const std::string& dungeonId, int dungeonLevel);
  void OnCreated() override;
  void OnFrame() override;
  void OnEscapeButtonClicked() override { OnCloseButtonPressed(); }
  void Preview();
  void PreviewWithoutHearts();
  void PreviewWithoutAdvertisements();
  void PreviewFinished();
  void PreviewLocked();
  void PreviewClan();

 private:
  void Show(const std::string& dungeonId, int dungeonLevel, bool isLocked);
  void Refresh();
  void UpdateRewardBox();
  /// Updates the hearts and the buttons that depend on them.
  void UpdateHeartChanged();
  std::string LockDescription() const;
  void OnQuickMatchClicked();
  void OnFriendMatchClicked();
  void OnPlayInClanClicked();
  void OnClickRefillButton();
  void OnClickAdButton();
  void OnCloseButtonPressed();

  Ref<Label> extraText, bodyText, finalWaveText, noRewardText, diaCostText, lockDescText, adCountText;
  Ref<Image> dungeonIcon;
  Ref<DungeonRewards> rewards;
  Ref<DungeonHearts> dungeonHearts;
  Ref<SceneObject> rewardBox, deckSelection, quickMatchButton, friendMatchButton, playInClanButton;
  Ref<SceneObject> bottomPanel, adFillBtn, fulledTicketsObj, lockedArea;
  float openHeight = 0, lockedHeight = 0;
  std::string m_dungeonId;
  int m_dungeonLevel = 0;
  bool m_isLocked = false;
  COMPONENT(DungeonMatchingPopup, Popup, extraText, bodyText, finalWaveText, noRewardText, diaCostText,
            lockDescText, adCountText, adFillBtn, dungeonIcon, rewards, dungeonHearts, rewardBox,
            deckSelection, quickMatchButton, friendMatchButton, playInClanButton, bottomPanel,
            fulledTicketsObj, lockedArea, openHeight, lockedHeight, OnQuickMatchClicked, OnFriendMatchClicked,
            OnPlayInClanClicked, OnClickRefillButton, OnClickAdButton, OnCloseButtonPressed, Preview,
            PreviewWithoutHearts, PreviewWithoutAdvertisements, PreviewFinished, PreviewLocked, PreviewClan)
};

}  // namespace Viza
