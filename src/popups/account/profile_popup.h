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

/// Where a profile was opened.
struct ProfilePopupCaller {
  enum class Types { ClanMemberTooltip, PlayerTooltip, MenuBox, TopBar };
  Types Type{};
  std::string ClanId{};  // the clan in whose member list the player was tapped
};

/// A player's statistics, clan and current deck. Another player's deck can be copied. Tapping the clan opens
/// it.
class ProfilePopup : public Popup, public IJoinClanHandlers {
 public:
  void SetPopup(const PlayerProfileData& profile, const ProfilePopupCaller& calledBy = {});
  void OnCopyDeckButtonClicked();
  void OnClanButtonClicked();
  void OnChangeNickNameClicked();
  void Joined() override;
  void Applied() override {}
  void Preview();
  void PreviewNewPlayer();

 private:
  void ShowClan();
  void ShowDeck(const PlayerProfileData& profile);
  void ShowStats(const PlayerProfileData& profile);
  void ShowLeagueStats(const PlayerProfileStats& stats);
  int CountMissingTowers() const;

  Ref<Label> nickName, playfabId, trophy, clanName, clanExtra, activePointsLabel, criticalDamageLabel;
  Ref<TierIcon> tier;
  Ref<ClanBadge> clanBadge;
  Ref<SceneObject> clanTapHint;  // shows that the player can tap the clan to open it
  Ref<SceneObject> passObject;   // shown if the player has the season pass
  Ref<SceneObject> activePointsPanel, battleDeck, leagueStatPanel;
  // `minePanel` is only shown on the player's own profile, `othersPanel` only on those of others.
  std::vector<Ref<SceneObject>> minePanel, othersPanel;
  Ref<Image> kingTowerImage;
  std::vector<Ref<SimpleViza>> dices;
  std::vector<Ref<StatItem>> statItems, leagueStatItems;
  Ref<DisableButton> copyDeckButton;
  std::optional<PlayerProfileClan> m_clan;
  ProfilePopupCaller m_calledBy;
  Deck m_deck;
  COMPONENT(ProfilePopup, Popup, nickName, playfabId, tier, trophy, clanName, clanExtra, activePointsLabel,
            criticalDamageLabel, clanBadge, clanTapHint, passObject, activePointsPanel, battleDeck,
            leagueStatPanel, minePanel, othersPanel, kingTowerImage, dices, statItems, leagueStatItems,
            copyDeckButton, OnCopyDeckButtonClicked, OnClanButtonClicked, OnChangeNickNameClicked, Preview,
            PreviewNewPlayer)
};

/// Loads and opens the profile of another player, or the player's own.
void OpenProfile(const std::string& playerId, const ProfilePopupCaller& calledBy);

}  // namespace Viza
