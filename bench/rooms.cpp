#include <benchmark/benchmark.h>

#include "engine/world.h"
#include "online/rooms/room_client.h"
#include "services/rooms/embedded_rooms.h"

namespace Viza {
namespace {

const RoomKey kHp("hp");

/// Two worlds in the same room, without a battle.
struct Meeting {
  Meeting() {
    for (World* world : {&a, &b}) {
      const World::Scope scope(*world);
      RoomClient& client = RoomClient::Instance();
      client.SetLinks([this] { return rooms.Open(); });
      client.identity = {world == &a ? "A" : "B", ""};
      client.fixedRegion = "kr";
      client.Connect();
    }
    Turn(), Turn(), Turn();
    for (World* world : {&a, &b}) {
      const World::Scope scope(*world);
      RoomClient::Instance().JoinOrCreateRoom("kr-1-GB-7");
      Turn(), Turn();
    }
  }
  void Turn() {
    rooms.Step(now += 20);
    a.RunFrame(0.02f);
    b.RunFrame(0.02f);
  }
  RoomMember& MemberIn(World& world) {
    const World::Scope scope(world);
    return *RoomClient::Instance().CurrentRoom()->FindMember(2);
  }

  std::int64_t now = 1'000;
  EmbeddedRooms rooms{{.isUser = [](auto&, auto&) { return true; }}};
  World a{{.virtualUtc = 0}}, b{{.virtualUtc = 0}};
};

void RoomPropertyToTheSecondWorld(benchmark::State& state) {
  Meeting meeting;
  RoomMember &written = meeting.MemberIn(meeting.a), &seen = meeting.MemberIn(meeting.b);
  int hp = 0;
  for (auto _ : state) {
    written.SetProperties({{"hp", ++hp}});
    meeting.Turn();
    if (seen.Properties().Get<int>(kHp) != hp) state.SkipWithError("not seen");
  }
}
BENCHMARK(RoomPropertyToTheSecondWorld);

void RoomPropertyReadByKey(benchmark::State& state) {
  Meeting meeting;
  RoomMember& member = meeting.MemberIn(meeting.a);
  member.SetProperties({{"hp", 3}});
  for (auto _ : state) benchmark::DoNotOptimize(member.Properties().Get<int>(kHp));
}
BENCHMARK(RoomPropertyReadByKey);

}  // namespace
}  // namespace Viza
