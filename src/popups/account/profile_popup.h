#pragma once
#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_records.h"

namespace Viza {

class DisableButton;
class SimpleViza;
class StatItem;
class TierIcon;
struct PlayerProfileData;

/// What a player has reached, and the deck that he plays with. Another player's deck can be copied.
class ProfilePopup : public Popup {
 public:
  void SetPopup(const PlayerProfileData& profile);
  void OnCopyDeckButtonClicked();
  void OnEscapeButtonClicked() override { Close(); }
  void Preview();

 private:
  void ShowDeck(const PlayerProfileData& profile);
  void ShowStats(const PlayerProfileData& profile);
  int MissingTowers() const;

  Ref<Label> nickName, trophy, clanName, criticalDamageLabel;
  Ref<TierIcon> tier;
  Ref<SceneObject> passObject;   // of the season
  Ref<SceneObject> othersPanel;  // on the profiles of others
  Ref<Image> kingTowerImage;
  std::vector<Ref<SimpleViza>> dices;
  std::vector<Ref<StatItem>> statItems;
  Ref<DisableButton> copyDeckButton;
  Deck m_deck;
  COMPONENT(ProfilePopup, Popup, nickName, tier, trophy, clanName, criticalDamageLabel, passObject,
            othersPanel, kingTowerImage, dices, statItems, copyDeckButton, OnCopyDeckButtonClicked, Preview)
};

/// Fetches another player's profile, or the player's own, and opens it.
void OpenProfile(const std::string& playerId);

}  // namespace Viza
