#include <gtest/gtest.h>

#include "fixtures/login_reply.h"
#include "online/accounts/account_client.h"
#include "player/backend/call_server_function.h"
#include "player/player_data.h"
#include "records/functions/shop.h"
#include "records/functions/tickets.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {
namespace {

TEST(ServerCall, UpdatesProgressBeforeCallingBack) {
  World world({.virtualUtc = 1'700'000'000});
  const World::Scope scope(world);
  std::string result;
  AccountClient::Instance().SetTransport([&](const ServiceRequest& request, const auto& answer) {
    answer({200, request.path.ends_with(LoginWithCustomID::kName)
                     ? MakeLoginReply()
                     : R"({"errorCode":0,"data":{"FunctionResult":)" + result + "}}"});
  });
  AccountClient::Instance().Send(LoginWithCustomID());
  const auto frames = [&] {
    for (int i = 0; i < 3; ++i) world.RunFrame(0.02f);
  };
  frames();

  for (const auto& [reply, expected] :
       {std::pair(R"({"success":true,"addedProgress":{"WinCount":2,"Unheard":1}})", "2, done, "),
        std::pair(R"({"success":false,"errorDetails":"why","addedProgress":{"WinCount":9}})", "2why, done, "),
        std::pair("{}", "2, done, "), std::pair("7", "2invalid server response, done, ")}) {
    result = reply;
    std::string events;
    const auto count = [&] {
      events += std::to_string(PlayerData::instance().gameProgress.GetProgressValue(ProgressType::WinCount));
    };
    PlayFabCommunicator::ExecuteCloudScript(
        {"any"}, {},
        [&](const JsonObject&) {
          count();
          events += ", ";
        },
        [&](const std::string& reason) {
          count();
          events += reason + ", ";
        },
        [&] { events += "done, "; });
    frames();
    EXPECT_EQ(events, expected);
  }
}

TEST(ServerCall, ReadsTheValidPartsOfAReply) {
  const auto read = [](std::string_view text) {
    return ReadReply<Functions::DungeonHeartReply>(std::get<JsonObject>(ParseJson(text).value));
  };
  EXPECT_EQ(WriteJson(read(R"({"success":true,"refilled":true,"dh":2})")), R"({"dh":2,"refilled":true})");
  EXPECT_EQ(WriteJson(read(R"({"refilled":true,"dh":"many"})")), R"({"dh":0,"refilled":true})");
  EXPECT_EQ(WriteJson(read("{}")), R"({"dh":0,"refilled":false})");
}

TEST(ServerCall, SendsItsMembersInTheirOrder) {
  EXPECT_EQ(WriteJson(Functions::OpenGacha{GachaChestType::Legendary, 1, 5, false, {PriceType::Diamond, 5}}),
            R"({"gachaChestType":"Legendary","amount":1,"diamond":5,"isAdWatched":false,)"
            R"("price":{"priceType":"Diamond","amount":5}})");
}

}  // namespace
}  // namespace Viza
