#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "services/functions/mail/mails.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

PLAIN_CALL(TestLetter, Functions::NoReply)
Functions::NoReply Answer(FunctionCall& call, const TestLetter&) {
  SendMail(call, MailName::league, {}, {"1"});
  return {};
}
ANSWERS(TestLetter)

TEST_F(InTheLobby, ShowsNewServerMailAutomatically) {
  const std::size_t before = PlayerData::instance().inbox.unread.size();
  PlayFabCommunicator::ExecuteCloudScript({"testLetter"}, {}, {}, {});
  Wait(1);
  EXPECT_EQ(PlayerData::instance().inbox.unread.size(), before + 1);
}

}  // namespace
}  // namespace Viza
