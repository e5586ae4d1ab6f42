/*
 * Loads a player's profile and shows it. OpenProfile requests the data behind a spinner and hands
 * it to SetPopup, which fills the panels and keeps the clan, the deck and the caller for later
 * taps. The copy and clan buttons work from these stored values, not from a new request. After a
 * change of name, SetPopup runs again with the player's own data and the same caller.
 */
#include "popups/account/profile_popup.h"

#include <algorithm>

#include "core/components/disable_button.h"
#include "core/components/tier_icon.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_data_manager.h"
#include "player/my_profile.h"
#include "player/player_data.h"
#include "popups/account/make_nick_name_popup.h"
#include "rules/clipboard.h"
#include "rules/constants/board.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "texts/account.h"
#include "texts/clans.h"
#include "texts/failures.h"
#include "texts/text_formats.h"
#include "texts/towers.h"
#include "widgets/cards/simple_viza.h"
#include "widgets/cards/stat_item.h"
#include "widgets/pictures/ui_pools.h"
#include "widgets/pictures/viza_pool.h"

namespace Viza {

REGISTER_COMPONENT(ProfilePopup);

void ProfilePopup::SetPopup(const PlayerProfileData& profile, const ProfilePopupCaller& calledBy) {
  m_calledBy = calledBy;
  nickName->text = profile.nickname;
  passObject->SetActive(profile.PassQuori);
  tier->SetTier(profile.Level);
  trophy->text = Texts::GetCommonInt(profile.stats.battle_trophy);
  // ShowClan and OnClanButtonClicked read this member, so it must be set before the clan is shown.
  m_clan = profile.clan;
  ShowClan();
  ShowDeck(profile);
  ShowStats(profile);
  ShowLeagueStats(profile.stats);
  const bool isMine = PlayerData::IsMe(profile.Id);
  for (const Ref<SceneObject>& panel : minePanel) panel->SetActive(isMine);
  for (const Ref<SceneObject>& panel : othersPanel) panel->SetActive(!isMine);
  playfabId->text = profile.Id;
  // Must come after ShowDeck, which sets the `m_deck` that CountMissingTowers examines.
  copyDeckButton->SetAbleState(CountMissingTowers() == 0);
}

void ProfilePopup::ShowClan() {
  // Both branches have to be string views, as the clan's name and the text have no other common
  // type here; the view is used before `m_clan` can change.
  clanName->text = m_clan ? std::string_view(m_clan->Name) : Texts::userInfoNoClan();
  clanExtra->Object().SetActive(!m_clan);
  clanTapHint->SetActive(m_clan.has_value());
  activePointsPanel->SetActive(m_clan.has_value());
  activePointsLabel->text = Texts::GetCommonInt(m_clan ? m_clan->Info.activePoints : 0);
  if (m_clan)
    clanBadge->Bind(m_clan->Info.emblemIndex, m_clan->Info.emblemColor);
  else
    clanBadge->SetNoClan();
}

/// Shows the player's current deck. The levels of other players' towers are hidden.
void ProfilePopup::ShowDeck(const PlayerProfileData& profile) {
  const auto& decks = profile.deck.decks;
  battleDeck->SetActive(!decks.empty());
  const int last = static_cast<int>(decks.size()) - 1;
  // Limits the selected index to the existing decks: with three decks, 7 becomes 2 and -1 becomes
  // 0. Without decks, `last` is -1 and the clamp's bounds would be reversed, so that case gets a
  // default deck instead.
  m_deck = decks.empty() ? Deck()
                         : decks[static_cast<std::size_t>(std::clamp(profile.deck.selected_deck, 0, last))];
  kingTowerImage->sprite = UIPools::GetKingSprite(m_deck.KingTower);
  // A tower counts as limited if an entry for its type has a positive LimitedId; a type without an
  // entry does not.
  const auto isLimited = [&](VizaType type) {
    return std::ranges::any_of(profile.deck.tower_infos, [type](const AdditionalTowerInfo& info) {
      return info.TowerType == type && info.LimitedId > 0;
    });
  };
  // Stops at the shorter of the two lists, so neither the views nor the deck's slots are read past
  // their end.
  for (std::size_t slot = 0; slot < std::min(dices.size(), m_deck.Dices.size()); ++slot) {
    const VizaType type = m_deck.Dices[slot];
    const auto owned = std::ranges::find(profile.deck.dices, type, &InventoryViza::VizaType);
    const bool isOwned = owned != profile.deck.dices.end();
    // A tower in the deck that is not in the profile's inventory is shown at level 1 and, below,
    // never as limited.
    dices[slot]->SetViza(type, isOwned ? owned->ClassLevel : 1);
    dices[slot]->SetLimited(isOwned && isLimited(type));
    if (!PlayerData::IsMe(profile.Id)) dices[slot]->SetLevelActive(true, Format(Texts::classText(), "??"));
  }
}

/// Shows the player's trophy records. The panel is hidden until they have won any trophies.
void ProfilePopup::ShowLeagueStats(const PlayerProfileStats& stats) {
  leagueStatPanel->SetActive(stats.best_trophy > 0);
  // The two records may differ, so the higher one is shown: 1,350 and 1,200 give 1,350.
  leagueStatItems[0]->SetItem(
      Texts::popupProfileLeagueStatBestSeasonTrophy(),
      Texts::GetCommonInt(std::max(stats.max_battle_trophy, stats.best_season_trophy)));
  leagueStatItems[1]->SetItem(Texts::popupProfileLeagueStatBestTrophy(),
                              Texts::GetCommonInt(stats.best_trophy));
}

void ProfilePopup::ShowStats(const PlayerProfileData& profile) {
  const PlayerProfileStats& stats = profile.stats;
  // The win rate multiplies before it divides, because integer division would otherwise give 0 for
  // nearly every player. 312 wins and 204 losses give 31200 / 516, rounded down to 60%. Without
  // games, "-%" avoids a division by zero.
  const int games = stats.win + stats.lose;
  const std::pair<std::string_view, std::string> rows[] = {
      {Texts::popupProfileStatWon(), Texts::GetCommonInt(stats.win)},
      {Texts::popupProfileStatLost(), Texts::GetCommonInt(stats.lose)},
      {Texts::popupProfileStatWinRate(), games < 1 ? "-%" : Format("{0}%", stats.win * 100 / games)},
      {Texts::popupProfileStatMaxTrophy(), Texts::GetCommonInt(stats.max_battle_trophy)},
      {Texts::popupProfileStatMaxWave(), Texts::GetCommonInt(stats.max_coop_wave)},
      {Texts::popupProfileStatCollection(),
       Format("{0}/{1}", profile.deck.dices.size(), VizaPool::GetCollectibleTypes().size())}};
  // A layout with fewer than six items leaves out the last rows.
  for (std::size_t i = 0; i < std::min(statItems.size(), std::size(rows)); ++i)
    statItems[i]->SetItem(rows[i].first, rows[i].second);
  criticalDamageLabel->text =
      Format(Texts::deckPanelCriticalDamageFormat(), RarityRule::CalcCriticalDamage(profile.deck.dices));
}

void ProfilePopup::OnChangeNickNameClicked() {
  // The name changes later, when this popup may already be gone, so the reference is tested before
  // use. The leaderboard is reported as outdated in either case, since it may still show the old
  // name.
  OpenMakeNickNamePopup([self = Ref<ProfilePopup>(this)] {
    if (self) self->SetPopup(MyProfileData(), self->m_calledBy);
    PlayerDataManager::instance().OnLeaderboardOutdated.Raise();
  });
}

void ProfilePopup::OnClanButtonClicked() {
  if (!m_clan) return;
  // The caller's clan id is compared too: if the profile now names a different clan from the one
  // whose list was tapped, that clan is opened as usual.
  if (m_calledBy.Type == ProfilePopupCaller::Types::ClanMemberTooltip && m_calledBy.ClanId == m_clan->Id)
    return Close();  // the clan's popup is open below this one
  // Without a clan of their own, the player can join from the clan's popup, and this popup
  // receives Joined(). Members of a clan pass no handler.
  const Ref<IJoinClanHandlers> handlers = ClanComponent::Joined() ? nullptr : this;
  OpenClan(m_clan->GetKey(), m_clan->Name, handlers, [self = Ref<Popup>(this)] { CloseSafely(self.Get()); });
}

// Closes the whole stack, as the profile and the clan's popup were both opened before the player
// joined.
void ProfilePopup::Joined() { Spotlight::sceneCommand()->CloseAllPopups(); }

int ProfilePopup::CountMissingTowers() const {
  // Subtracts the deck's towers that this player owns from the size of a full hand. With a hand of
  // five and three owned towers, the result is 2; zero means that the deck can be copied.
  return Constants::handVizaCount - static_cast<int>(std::ranges::count_if(m_deck.Dices, [](VizaType type) {
           return PlayerData::instance().GetViza(type).has_value();
         }));
}

void ProfilePopup::OnCopyDeckButtonClicked() {
  // Counts again at the moment of the click instead of relying on the button's state from
  // SetPopup. Any number but zero ends here, with the number in the message and the clipboard
  // unchanged.
  if (const int missing = CountMissingTowers())
    return ToastMessage::instance()->ShowMessageWithSound(
        Format(Texts::profilePopup_cannotCopyDeck(), missing));
  Clipboard::Instance().SetData(m_deck);
  ToastMessage::instance()->ShowMessage(Texts::profilePopup_copiedDeck());
  Spotlight::sceneCommand()->EventBus().Input(EventSourceTypes::CopiedDeck);
}

void ProfilePopup::Preview() {
  using enum VizaType;
  SetPopup({.Id = "another",
            .nickname = "Mira",
            .PassQuori = true,
            .Level = 12,
            .clan = PlayerProfileClan{"night", "Night Watch", {.emblemIndex = 3, .emblemColor = "FF4D6D"}},
            .deck = {.decks = {{KingTowerType::Frozen, {Fire, Electric, Wind, Speed, SolarWind}}}},
            .stats = {.win = 312,
                      .lose = 204,
                      .battle_trophy = 1'284,
                      .max_battle_trophy = 1'350,
                      .best_trophy = 1'350}});
}
/// Shows an example of the player's own profile before their first battle.
void ProfilePopup::PreviewNewPlayer() {
  // Has no clan, so the texts and the badge for players without one can be checked here.
  SetPopup({.nickname = "Player 482913",
            .Level = 1,
            .deck = {.decks = {{KingTowerType::Frozen,
                                {VizaType::Fire, VizaType::Electric, VizaType::Wind, VizaType::Speed,
                                 VizaType::Soul}}}}});
}

void OpenProfile(const std::string& playerId, const ProfilePopupCaller& calledBy) {
  BaseScene* scene = Spotlight::sceneCommand();
  const auto hideSpinner = ShowSpinner();
  // The callbacks run after this function may have returned, so they hold copies of the caller and
  // of the function that hides the spinner; references would dangle.
  scene->StartRoutine(LobbyComponent::GetProfileAsync(
      playerId,
      [=](const PlayerProfileData& profile) {
        hideSpinner();
        // Asks for the scene again, as another one may have become current during the request.
        Spotlight::sceneCommand()->OpenPopup<ProfilePopup>(
            [&](ProfilePopup& popup) { popup.SetPopup(profile, calledBy); });
      },
      [hideSpinner] {
        hideSpinner();
        // A failed request must hide the spinner as well, or it would stay over the scene.
        ToastMessage::instance()->ShowMessageWithSound(Texts::notYetTryLater());
      }));
}

}  // namespace Viza
