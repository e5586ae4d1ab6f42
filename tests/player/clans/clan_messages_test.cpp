#include <gtest/gtest.h>

#include "engine/json.h"
#include "fixtures/one_world.h"
#include "player/clans/clan_channel.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

using ClanMessages = OneWorld;

constexpr std::string_view kSenderJson = R"("createdAt":"2024-05-01T18:30:00.25+09:00","photonId":"U1",)";

ClanMessagePtr Parse(std::string_view members) {
  return ClanMessage::Parse("{" + std::string(kSenderJson) + std::string(members) + "}");
}

TEST_F(ClanMessages, AreParsedByType) {
  const auto kindOf = [](std::string_view members) -> std::string_view {
    const ClanMessagePtr message = Parse(members);
    if (dynamic_cast<const MemberMessage*>(message.get())) return "member";
    if (dynamic_cast<const CommandMessage*>(message.get())) return "command";
    if (dynamic_cast<const ShareGameMessage*>(message.get())) return "invitation";
    if (dynamic_cast<const ShareGameResultMessage*>(message.get())) return "result";
    if (dynamic_cast<const BoastMessage*>(message.get())) return "boast";
    return "none";
  };
  for (const auto& [members, kind] : std::initializer_list<std::pair<std::string_view, std::string_view>>{
           {R"("type":1,"msg":"emo_3")", "member"},
           {R"("type":9)", "member"},
           {R"("msg":"no type")", "member"},
           {R"("type":2,"commandType":1,"commandArgs":[null],"textArgs":null)", "command"},
           {R"("type":3,"contentsType":2,"dungeonId":"7")", "invitation"},
           {R"("type":3,"contentsType":99)", "invitation"},
           {R"("type":3,"contentsType":102)", "result"},
           {R"("type":4,"boastType":1)", "boast"},
           {R"("type":4,"boastType":2)", "none"},
           {R"("type":0,"msg":{"not":"a text"})", "none"}})
    EXPECT_EQ(kindOf(members), kind) << members;
  for (const char* text : {"", "hello", "[1]", R"({"createdAt":"yesterday","msg":"when?"})"})
    EXPECT_EQ(ClanMessage::Parse(text), nullptr) << text;
}

/// The clients of a clan's members identify a message by its id, so the id must not change in transit.
TEST_F(ClanMessages, KeepTheirContentAndIdInTransit) {
  ShareGameMessage sent;
  sent.createdAt = "2024-05-01T18:30:00.2500001+09:00";
  sent.photonId = "U1";
  sent.type = ClanMessageTypes::Contents;
  sent.gameMode = GameMode::Dungeon;
  sent.contentsType = ContentsMessageTypes::ShareWeeklyDungeon;
  sent.roomId = "AB12";
  sent.deck = {.kingTower = KingTowerType::Iron, .decks = {{VizaType::Fire, 7, true}}};
  const auto message = std::dynamic_pointer_cast<const ShareGameMessage>(ClanMessage::Parse(sent.Write()));
  ASSERT_TRUE(message);
  EXPECT_EQ(message->GetId(), "1714555800250_U1");
  EXPECT_EQ(message->Write(), sent.Write());
  EXPECT_EQ(message->deck.decks.at(0).classLevel, 7);

  const auto json = ReadJson<JsonObject>(sent.Write());
  EXPECT_EQ(json->Get<int>("gameMode"), static_cast<int>(GameMode::Dungeon))
      << "other clients expect a number";
  EXPECT_TRUE(json->Find("targetId")->IsNull());
}

TEST_F(ClanMessages, RecalculateTheTicketsOfAResult) {
  const auto message = Parse(R"("type":3,"contentsType":101,"waveRound":20,"ticketCount":9999)");
  const auto& result = dynamic_cast<const ShareGameResultMessage&>(*message);
  EXPECT_GT(result.ticketCount(), 0);
  EXPECT_LT(result.ticketCount(), 9999);

  for (const char* kind : {"101", "102"}) {
    const auto endless = Parse(R"("type":3,"waveRound":2147483647,"finalWave":2147483647,"contentsType":)" +
                               std::string(kind));
    EXPECT_GT(dynamic_cast<const ShareGameResultMessage&>(*endless).ticketCount(), 0);
  }
}

// ---- The channel

ClanMessagePtr At(int second, const std::string& members) {
  return ClanMessage::Parse(R"({"photonId":"U1","createdAt":"2024-05-01T18:30:)" + std::to_string(second) +
                            R"(+00:00",)" + members + "}");
}
std::vector<std::string> IdsOf(const ClanChannel& channel) {
  std::vector<std::string> ids;
  for (const auto& message : channel.Messages) ids.push_back(message->GetId());
  return ids;
}

/// A message that arrives while a page is being loaded can also be part of that page. It must not be added
/// twice.
TEST_F(ClanMessages, AppearOnlyOnceInAChannel) {
  const ClanMessagePtr before = ClanMessage::Parse(R"({"createdAt":"2024-05-01T09:00:00Z","photonId":"U1"})");
  const ClanMessagePtr now = Parse(R"("msg":"later")");
  ClanChannel channel("C1");
  channel.Append(now);
  EXPECT_EQ(channel.InsertPage({before, now}), std::vector{before});
  EXPECT_EQ(channel.Messages, (std::vector{before, now}));
}

TEST_F(ClanMessages, RemoveClosedInvitations) {
  const ClanMessagePtr text = At(10, R"("msg":"hi")"), invitation = At(11, R"("type":3)"),
                       other = At(12, R"("type":3)"), late = At(13, R"("msg":"yes")");
  const auto end = [](int second, const ClanMessagePtr& message) {
    return At(second, R"("type":3,"status":2,"targetId":")" + message->GetId() + "\"");
  };
  ClanChannel channel("clan");
  EXPECT_TRUE(channel.Append(other));
  EXPECT_TRUE(channel.Append(late));
  EXPECT_FALSE(channel.Append(end(14, other)));
  EXPECT_EQ(IdsOf(channel), std::vector{late->GetId()});

  // The newer page contains the message that closes the invitation, and a message that has also arrived live.
  channel.InsertPage({end(20, invitation), late});
  EXPECT_EQ(channel.InsertPage({text, invitation}).size(), 1);
  EXPECT_EQ(IdsOf(channel), (std::vector{text->GetId(), late->GetId()}));
}

}  // namespace
}  // namespace Viza
