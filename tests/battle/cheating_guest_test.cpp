#include "fixtures/two_worlds.h"

namespace Viza {
namespace {

/// Only dungeons have a store.
class StoreUpgrades : public TwoWorlds, public testing::WithParamInterface<std::pair<const char*, float>> {};
INSTANTIATE_TEST_SUITE_P(Modes, StoreUpgrades,
                         testing::Values(std::pair{"kr-1-GB-7", 0.0f}, std::pair{"kr-1-GC-7", 0.0f},
                                         std::pair{"kr-1-GDD001_0-7", 0.5f}));

TEST_P(StoreUpgrades, ExistOnlyInDungeons) {
  const auto& [room, expected] = GetParam();
  EnterSameBattle(room);
  In(b, [] {
    RoomClient::Instance().CurrentRoom()->LocalMember()->SetProperties(
        {{"towerDmgIncRate", 0.5f}, {"hand2_CoolDecRate", 0.5f}});
  });
  RunFrames(3);
  const RoomMember& seen = *ClientOf(a).CurrentRoom()->LocalMember()->NextMember();
  for (const char* rate : {"towerDmgIncRate", "hand2_CoolDecRate"})
    EXPECT_EQ(seen.Properties().Get<float>(std::string_view(rate)), expected) << rate;
}

}  // namespace
}  // namespace Viza
