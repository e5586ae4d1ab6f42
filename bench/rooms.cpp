#include <benchmark/benchmark.h>

#include "engine/world.h"
#include "fixtures/test_room_host.h"
#include "online/rooms/room_client.h"
#include "services/rooms/embedded_rooms.h"

namespace Viza {
namespace {

const RoomPropertyKey kHp("hp");

/// Two worlds in the same room, without a battle.
struct TwoWorldsInRoom {
  TwoWorldsInRoom() {
    for (World* world : {&a, &b}) {
      const World::Scope scope(*world);
      RoomClient& client = RoomClient::Instance();
      client.SetConnectionFactory([this] { return rooms.Connect(); });
      client.identity = {world == &a ? "A" : "B", ""};
      client.fixedRegion = "kr";
      client.Connect();
    }
    RunStep(), RunStep(), RunStep();
    for (World* world : {&a, &b}) {
      const World::Scope scope(*world);
      RoomClient::Instance().JoinOrCreateRoom("kr-1-GB-7");
      RunStep(), RunStep();
    }
  }
  void RunStep() {
    rooms.Step(now += 20);
    a.RunFrame(0.02f);
    b.RunFrame(0.02f);
  }
  RoomMember& SecondMemberIn(World& world) {
    const World::Scope scope(world);
    return *RoomClient::Instance().CurrentRoom()->FindMember(2);
  }

  std::int64_t now = 1'000;
  struct Host : TestRoomHost {
    bool RequiresPreparation() override { return false; }
  } host;
  EmbeddedRooms rooms{host};
  World a{{.virtualUtc = 0}}, b{{.virtualUtc = 0}};
};

void RoomPropertyToTheSecondWorld(benchmark::State& state) {
  TwoWorldsInRoom worlds;
  RoomMember &written = worlds.SecondMemberIn(worlds.a), &seen = worlds.SecondMemberIn(worlds.b);
  int hp = 0;
  for (auto _ : state) {
    written.SetProperties({{"hp", ++hp}});
    worlds.RunStep();
    if (seen.Properties().Get<int>(kHp) != hp) state.SkipWithError("not seen");
  }
}
BENCHMARK(RoomPropertyToTheSecondWorld);

void RoomPropertyReadByKey(benchmark::State& state) {
  TwoWorldsInRoom worlds;
  RoomMember& member = worlds.SecondMemberIn(worlds.a);
  member.SetProperties({{"hp", 3}});
  for (auto _ : state) benchmark::DoNotOptimize(member.Properties().Get<int>(kHp));
}
BENCHMARK(RoomPropertyReadByKey);

}  // namespace
}  // namespace Viza
