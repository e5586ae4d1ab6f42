#include "fixtures/apply_login.h"
#include "fixtures/content_copy.h"
#include "fixtures/no_errors.h"
#include "fixtures/one_world.h"
#include "online/accounts/account_client.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/rewards/emoticon_types.h"
#include "rules/towers/viza_type.h"
#include "services/embedded_services.h"

namespace Viza {
namespace {

/// A game with its own server.
class FirstStart : public OneWorld {
 protected:
  FirstStart() {
    SetLogSink([this](LogLevel, std::string_view line) { log.append(line) += '\n'; });
    services.Connect(world);
  }
  void RunFramesWithServer(int count = 3) {
    while (count-- > 0) {
      services.Step(now += 20, world.GetClock().UnixSeconds());
      RunFrames();
    }
  }
  void SignIn() {
    AccountClient::Instance().Send(
        LoginWithCustomID{
            .CustomId = "me", .CreateAccount = true, .InfoRequestParameters = AuthManager::InfoRequestParams},
        ApplyLogin);
    RunFramesWithServer();
    PlayFabCommunicator::LoadTitleData(
        [](RequestResult requestResult) { EXPECT_EQ(requestResult, RequestResult::Succeeded); });
    RunFramesWithServer();
  }
  void Call(std::string_view function) {
    JsonObject language;
    language.Add("Language", "6");
    PlayFabCommunicator::ExecuteCloudScript({function}, std::move(language), {}, [] { ADD_FAILURE(); });
    RunFramesWithServer();
  }

  EmbeddedServices services{
      {.content = ContentFolderForTestClock(), .seed = 1, .logSink = MakeFailOnErrorSink()}};
  std::int64_t now = 1'000;
  std::string log;
};

TEST_F(FirstStart, TheClientReadsANewAccountWithoutErrors) {
  SignIn();
  EXPECT_FALSE(PlayerData::Registered());
  Call("register");
  log.clear();
  bool isRead = false;
  AuthManager::instance().RefreshPlayerData(
      [&](RequestResult requestResult) { isRead = requestResult == RequestResult::Succeeded; });
  RunFramesWithServer();
  ASSERT_TRUE(isRead);
  for (const char* errorWord : {"mismatch", "failed", "cannot", "missing"})
    EXPECT_EQ(log.find(errorWord), std::string::npos) << log;

  const PlayerData& data = PlayerData::instance();
  EXPECT_TRUE(PlayerData::Registered() && data.hasPlayerRecord);
  EXPECT_EQ(data.Coins(), 1'000);
  ASSERT_NE(data.CurrentDeck(), nullptr);
  for (const VizaType tower : data.CurrentDeck()->Dices) EXPECT_TRUE(data.GetViza(tower)) << NameOf(tower);
  EXPECT_EQ(data.Language(), VimoLanguage::German);
  EXPECT_EQ(data.CoopAdmissionTickets(), 3);
  EXPECT_EQ(data.dailyDeal.value().deals.size(), 6U)
      << "the account should have offers before the client requests them";
}

TEST_F(FirstStart, AReturningPlayerFindsTheSameRecord) {
  SignIn();
  Call("register");
  LobbyComponent::RenewTickets([] {}, [] { ADD_FAILURE(); });
  RunFramesWithServer();
  AccountClient::Instance().SignOut();
  SignIn();
  Call("register");  // like a client that missed the first reply
  Call("validate");
  Call("updateAfterLogin");
  Call("check");
  AuthManager::instance().RefreshPlayerData(
      [](RequestResult requestResult) { EXPECT_EQ(requestResult, RequestResult::Succeeded); });
  RunFramesWithServer();
  EXPECT_EQ(PlayerData::instance().Coins(), 1'000);
}

TEST_F(FirstStart, SavesTheLastChangesWhenTheGameCloses) {
  SignIn();
  Call("register");
  AuthManager::instance().RefreshPlayerData();
  RunFramesWithServer();
  PlayerData& data = PlayerData::instance();
  EXPECT_TRUE(data.UpdateDeck(0, VizaType::Std1));
  EXPECT_TRUE(data.UpdateDeck(1, VizaType::Std2));
  data.SelectAndSaveDeck(2);
  EXPECT_TRUE(data.EquipEmoticon(Emoticon::Types::emo_1, Emoticon::Types::girl_1));
  const auto decks = data.decks;
  world.GetStage().NotifyQuit();
  services.Step(now += 20, world.GetClock().UnixSeconds());

  data.Reset();
  data.decks.clear();
  data.selectedDeck = 0;
  SignIn();
  PlayerData::Create();
  EXPECT_EQ(data.decks, decks);
  EXPECT_EQ(data.SelectedDeck(), 2);
  EXPECT_EQ(data.EmoticonDeck()[0], Emoticon::Types::girl_1);
}

}  // namespace
}  // namespace Viza
