#pragma once
#include "core/components/clan_badge.h"
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "popups/clans/clan_information_popup.h"
#include "records/player_profile.h"

namespace Viza {

class DisableButton;
class SimpleViza;
class StatItem;
class TierIcon;

/// What a player has reached, his clan, and the deck that he plays with. Another player's deck can be copied,
/// and his clan joined.
class ProfilePopup : public Popup, public IJoinClanHandlers {
 public:
  void SetPopup(const PlayerProfileData& profile);
  void OnCopyDeckButtonClicked();
  void OnClanButtonClicked();
  void Joined() override;
  void Applied() override {}
  void OnEscapeButtonClicked() override { Close(); }
  void Preview();

 private:
  void ShowClan();
  void ShowDeck(const PlayerProfileData& profile);
  void ShowStats(const PlayerProfileData& profile);
  int MissingTowers() const;

  Ref<Label> nickName, trophy, clanName, clanExtra, criticalDamageLabel;
  Ref<TierIcon> tier;
  Ref<ClanBadge> clanBadge;
  Ref<SceneObject> clanOpens;    // when it is tapped
  Ref<SceneObject> passObject;   // of the season
  Ref<SceneObject> othersPanel;  // on the profiles of others
  Ref<Image> kingTowerImage;
  std::vector<Ref<SimpleViza>> dices;
  std::vector<Ref<StatItem>> statItems;
  Ref<DisableButton> copyDeckButton;
  std::optional<PlayerProfileClan> m_clan;
  Deck m_deck;
  COMPONENT(ProfilePopup, Popup, nickName, tier, trophy, clanName, clanExtra, criticalDamageLabel, clanBadge,
            clanOpens, passObject, othersPanel, kingTowerImage, dices, statItems, copyDeckButton,
            OnCopyDeckButtonClicked, OnClanButtonClicked, Preview)
};

/// Fetches another player's profile, or the player's own, and opens it.
void OpenProfile(const std::string& playerId);

}  // namespace Viza
