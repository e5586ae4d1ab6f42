/*
 * Checks that a deck can be copied from another player's profile to the clipboard only when the
 * player could use it. The profile is altered step by step, and each attempt opens the popup
 * again.
 */
#include "popups/account/profile_popup.h"

#include "fixtures/in_the_lobby.h"
#include "player/my_profile.h"
#include "player/player_data.h"
#include "rules/clipboard.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using Profiles = InTheLobby;

TEST_F(Profiles, CopyADeckOnlyIfAllItsTowersAreOwned) {
  // The player's own deck consists of owned towers, so the first attempt has to succeed.
  PlayerProfileData profile = MyProfileData();
  profile.Id = "another";
  const auto tryCopyDeck = [&] {
    // A deck left from the previous attempt would otherwise count as a success.
    Clipboard::Instance().Reset();
    auto& popup = Spotlight::sceneCommand()->OpenPopup<ProfilePopup>(
        [&](ProfilePopup& shown) { shown.SetPopup(profile); });
    popup.OnCopyDeckButtonClicked();
    return Clipboard::Instance().IsPastable<Deck>();
  };
  EXPECT_TRUE(tryCopyDeck());
  profile.deck.decks[0].Dices[2] = VizaType::Sniper;
  EXPECT_FALSE(tryCopyDeck());
  profile.deck.selected_deck = -1;
  EXPECT_FALSE(tryCopyDeck());
  profile.deck.decks.clear();
  EXPECT_FALSE(tryCopyDeck()) << "the server may send no decks";
}

}  // namespace
}  // namespace Viza
