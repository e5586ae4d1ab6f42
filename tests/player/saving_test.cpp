#include "fixtures/signed_in_player.h"
#include "rules/constants/lobby.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// The tests simulate 50 frames per second. The account service replies to each batch of changes in the next
/// frame.
class PlayerDataSaving : public SignedInPlayer {
 protected:
  PlayerDataSaving() { player.decks = {kDeck, kDeck}; }

  std::vector<std::vector<std::string>> GetSavedKeysByBatch() const {
    std::vector<std::vector<std::string>> batches;
    for (const auto& batch : savedBatches) {
      batches.emplace_back();
      for (const auto& [key, _] : batch) batches.back().push_back(key);
    }
    return batches;
  }
  using KeysByBatch = std::vector<std::vector<std::string>>;

  const Deck kDeck{KingTowerType::Frozen, {VizaType::Arrow, VizaType::Fire}};
};

TEST_F(PlayerDataSaving, CombinesChangesUntilTheNextBatch) {
  player.UpdateDeck(0, VizaType::Web);
  player.SelectAndSaveDeck(1);
  player.UpdateDeck(0, VizaType::Steel);
  player.UpdateDeck(0, VizaType::Laser);
  RunFrames(98);
  EXPECT_EQ(GetSavedKeysByBatch(), (KeysByBatch{{"decks"}}));
  RunFrames(5);
  ASSERT_EQ(GetSavedKeysByBatch(), (KeysByBatch{{"decks"}, {"selected_deck", "decks"}}));
  EXPECT_EQ(savedBatches[1]["selected_deck"], "1");
  EXPECT_EQ(ReadJson<std::vector<Deck>>(savedBatches[1]["decks"]), player.decks) << "the last change wins";
}

TEST_F(PlayerDataSaving, ReadingDoesNotRevertUnsavedChanges) {
  records["decks"] = WriteJson(player.decks);  // the account keeps these old decks during the test
  player.UpdateDeck(0, VizaType::Web);
  player.UpdateDeck(1, VizaType::Steel);
  LoadAccount();
  EXPECT_EQ(player.decks[0].Dices, (std::vector{VizaType::Web, VizaType::Steel}));
  RunFrames(250);  // until both changes are saved
  LoadAccount();
  EXPECT_EQ(player.decks[0].Dices, kDeck.Dices);
}

/// Changes are sent again if the connection was lost, so that the player doesn't get their old deck back.
/// Changes that the server has refused aren't sent again.
TEST_F(PlayerDataSaving, RetriesUntilABatchIsSavedOrRefused) {
  for (const auto error : {AccountErrorCode::ConnectionError, AccountErrorCode::InvalidRequest}) {
    errorCode = error;
    player.UpdateDeck(0, error == AccountErrorCode::ConnectionError ? VizaType::Web : VizaType::Steel);
    RunFrames(50);
    player.SelectAndSaveDeck(1 - player.selectedDeck);
    errorCode = {};
    savedBatches.clear();
    RunFrames(250);
    const bool isRetried = error == AccountErrorCode::ConnectionError;
    EXPECT_EQ(GetSavedKeysByBatch(),
              isRetried ? (KeysByBatch{{"decks", "selected_deck"}}) : (KeysByBatch{{"selected_deck"}}));
  }
}

TEST_F(PlayerDataSaving, KeepsChangesOfTwoAccountsApart) {
  // If decks were missing, reading the account would add and save them.
  player.decks.resize(Constants::decksCount, kDeck);
  player.UpdateDeck(0, VizaType::Web);
  player.UpdateDeck(0, VizaType::Steel);  // waits for the next batch
  player.Reset();
  SignIn("ANOTHER");
  player.SelectAndSaveDeck(1);  // also waits for the next batch
  RunFrames(250);               // until all replies have arrived
  EXPECT_EQ(GetSavedKeysByBatch(), (KeysByBatch{{"decks"}, {"selected_deck"}}));
  SignIn("PLAYER");
  LoadAccount();
  EXPECT_EQ(player.decks[0].Dices.front(), VizaType::Steel);
  RunFrames(110);
  ASSERT_EQ(GetSavedKeysByBatch(), (KeysByBatch{{"decks"}, {"selected_deck"}, {"decks"}}))
      << "the change should be saved when its player signs in again";
  EXPECT_EQ(ReadJson<std::vector<Deck>>(savedBatches[2]["decks"]), player.decks);
}

/// When the game exits or is minimised, pending changes must be sent at once. The player may continue on
/// another device, or never restore the window.
TEST_F(PlayerDataSaving, SendsPendingChangesOnExitOrMinimise) {
  const std::function<void()> ends[] = {[&] { world.GetStage().NotifyQuit(); },
                                        [&] { world.GetStage().NotifyPauseChanged(true); }};
  for (const auto& end : ends) {
    savedBatches.clear();
    player.SelectAndSaveDeck(1);
    RunFrames(2);
    player.SelectAndSaveDeck(0);
    end();
    ASSERT_EQ(savedBatches.size(), 2u);
    EXPECT_EQ(savedBatches[1]["selected_deck"], "0");
    RunFrames(250);
  }
}

TEST_F(PlayerDataSaving, SavesOnlyItsOwnKeysInOneBatch) {
  player.Save("season");
  player.Save("all");
  EXPECT_EQ(GetSavedKeysByBatch(), (KeysByBatch{{"decks", "selected_deck", "settings", "emoticonDeck"}}));
}

}  // namespace Viza
