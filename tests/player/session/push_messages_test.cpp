#include "fixtures/in_the_lobby.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "services/functions/mail/mails.h"

namespace Viza {
namespace {

PLAIN_CALL(TestLetter, Functions::EmptyReply)
Functions::EmptyReply Handle(FunctionCall& call, const TestLetter&) {
  SendMail(call, MailName::league, {}, {"1"});
  return {};
}
REGISTER_SERVER_FUNCTION(TestLetter)

TEST_F(InTheLobby, ShowsNewServerMailAutomatically) {
  const std::size_t before = PlayerData::instance().inbox.unread.size();
  PlayFabCommunicator::ExecuteCloudScript({"testLetter"}, {}, {}, {});
  Wait(1);
  EXPECT_EQ(PlayerData::instance().inbox.unread.size(), before + 1);
}

}  // namespace
}  // namespace Viza
