#include <random>

#include "fixtures/two_clients.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// A room object that sends invalid data.
class CorruptRoomObject final : public RoomObject {
 public:
  explicit CorruptRoomObject(std::mt19937& random) : m_random(random) {}
  bool OnNetworkInstantiate(const RoomObjectInfo&) override { return true; }
  /// Writes data like a monster's state, but often with impossible values or cut short.
  void SyncStream(RoomWriter& out) const override {
    const auto any = [&](auto... values) {
      const std::array list{values...};
      return list[m_random() % list.size()];
    };
    out.Put(any(-1.0f, 0.0f, 3.0f, 1e30f));
    if (any(0, 1, 2, 3) == 0) return;
    out.Put(any(std::uint8_t{0}, std::uint8_t{1}, std::uint8_t{9}));
    out.Put(any(std::int64_t{-5}, std::int64_t{0}, std::int64_t{700}, INT64_MAX));
    const auto count = any(std::uint8_t{0}, std::uint8_t{1}, std::uint8_t{9}, std::uint8_t{255});
    out.Put(count);
    for (int i = 0; i < count % 10; ++i) {
      out.Put(any(std::int16_t{-1}, std::int16_t{0}, std::int16_t{2}, std::int16_t{3}, std::int16_t{8},
                  std::int16_t{300}));
      for (int byte = 0; byte < 4; ++byte) out.Put(any(std::uint8_t{0}, std::uint8_t{1}, std::uint8_t{255}));
      out.Put(any(INT_MIN, 0, 50, INT_MAX));
      for (int byte = 0; byte < 5; ++byte) out.Put(any(std::uint8_t{0}, std::uint8_t{3}, std::uint8_t{255}));
      out.Put(any(INT_MIN, 0, 50, INT_MAX));
    }
    if (any(0, 1) == 0) out.Put(any(-1, 100));
  }

 private:
  std::mt19937& m_random;
};

struct CorruptObjectPool : RoomObjectPool {
  RoomObject* Instantiate(std::string_view) override {
    return objects.emplace_back(std::make_unique<CorruptRoomObject>(random)).get();
  }
  void Destroy(RoomObject&) override {}
  std::mt19937 random{1};
  std::vector<std::unique_ptr<CorruptRoomObject>> objects;
};

class HostileClientTest : public TwoClients {
 protected:
  /// Returns the valid value most of the time, otherwise another value, sometimes of another type.
  RoomValue CorruptSometimes(const RoomValue& validValue) {
    const unsigned draw = corruptObjects.random() % 24;
    if (draw == 0) return std::string("Player");
    if (draw == 1) return RoomValue();
    const auto out = [&](auto... values) -> RoomValue {
      const std::array<RoomValue, sizeof...(values)> list{values...};
      return draw < 6 ? list[corruptObjects.random() % list.size()] : validValue;
    };
    if (validValue.As<int>()) return out(INT_MIN, -1, 0, 2, 5, 9, 200, INT_MAX);
    if (validValue.As<float>()) return out(-1.0f, 0.0f, 1.0f, 1e30f);
    if (validValue.As<std::int64_t>()) return out(INT64_MIN, std::int64_t{-1}, std::int64_t{0}, INT64_MAX);
    if (validValue.As<std::uint8_t>()) return out(std::uint8_t{3}, std::uint8_t{255});
    return out(std::string(), std::string("nobody"));
  }
  RoomValues CorruptSometimes(RoomValues values) {
    for (RoomValue& value : values) value = CorruptSometimes(value);
    if (corruptObjects.random() % 16 == 0) values.resize(corruptObjects.random() % (values.size() + 1));
    return values;
  }
  void SendCorruptMessages(int count) {
    const int now = battleA->GSM->GameTimestamp();
    const std::string victim = a.userId, self = b.userId;
    constexpr std::uint8_t kZeroByte = 0;
    constexpr std::int64_t kSampleInt64 = 500;
    const std::vector<std::pair<const char*, RoomValues>> objects{
        {"Enemy/Normal", {victim, self, kSampleInt64, kSampleInt64, 10}},
        {"Boss/SnakeTail", {victim, "", kSampleInt64, kSampleInt64, 10, 3, 2.0f}},
        {"Boss/Matrix", {victim, "", kSampleInt64, kSampleInt64, 10}},
        {"Support/AssassinAid", {self, 0, 0, victim, 1, 1, 13, now}},
        {"Support/BlenderAid", {self, 0, 0, self, 1, 1, 13, now}},
        {"Support/ChangeAid", {self, 0, 0, victim, 1, 1, 1, 6, now}},
        {"Support/GhostAid", {self, 0, 0, victim, 1, 1, 13, 3, 1, now}},
        {"Support/EraseAid", {victim, kSampleInt64, 1, 1, 13, now}},
        {"Support/HunterAid", {victim, kSampleInt64, 1, 1, 13, now}},
        {"Support/PrisonAid", {victim, kSampleInt64, 1, 1, now}},
        {"Support/SilencerAid", {victim, kSampleInt64, 1, 1, now}},
        {"Installation/Freeze", {victim, now, 0.0f, std::uint8_t{1}}}};
    const std::vector<RoomValues> installations{
        {0, 1, victim, now, 0.5f, kZeroByte, kZeroByte, 0.1f, 0.1f, 0.0f, kSampleInt64},
        {5, 1, victim, now, 0.5f, kZeroByte, kZeroByte, 0.1f, 0.1f, 0.0f, kSampleInt64, 2.0f},
        {1, 1, victim, now, 0.5f, kZeroByte, kZeroByte, 0.1f, 0.1f, 0.0f, kSampleInt64, now + 500},
        {2, 1, victim, now, 0.5f, kZeroByte, kZeroByte, now + 500},
        {3, 1, victim, now, 0.5f, kSampleInt64, 200, now + 500}};
    for (int i = 0; i < count; ++i) {
      const auto& [path, validValues] = objects[corruptObjects.random() % objects.size()];
      RoomObject* made = RoomClient::Instance().Objects().Instantiate(path, CorruptSometimes(validValues));
      if (made && corruptObjects.random() % 2 == 0) RoomClient::Instance().Objects().Destroy(*made);
      const int id = static_cast<int>(corruptObjects.random() % 50);
      RoomClient::Instance().RaiseEvent(
          corruptObjects.random() % 3 == 0 ? 102 : 101,
          {{"installId", CorruptSometimes(id)},
           {"distanceRate", CorruptSometimes(0.5f)},
           {"userId", CorruptSometimes(victim)},
           {"data", CorruptSometimes(installations[corruptObjects.random() % installations.size()])}});
    }
  }
  CorruptObjectPool corruptObjects;
};

/// The battle must continue on a client that receives invalid data from the other one. Set
/// HOSTILE_ROUNDS=100000 for a longer run.
TEST_F(HostileClientTest, CorruptMessagesDoNotStopTheBattle) {
  In(a, [&] {
    for (int slot = 0; slot < 15; ++slot)
      battleA->Player.VizaField.PlaceNormalTower({slot / 5, slot % 5}, VizaType::Fire, 3,
                                                 VizaCreationType::Default);
  });
  RunFrames(5);
  In(b, [&] { RoomClient::Instance().Objects().SetPool(&corruptObjects); });
  const char* rounds = std::getenv("HOSTILE_ROUNDS");
  for (int round = 0; round < (rounds ? std::atoi(rounds) : 300); ++round) {
    if (round % 50 == 25) TakeMasterFrom(a);
    if (round % 50 == 49) TakeMasterFrom(b);
    In(b, [&] { SendCorruptMessages(10); });
    RunFrames(2);
  }
  const int before = battleA->GSM->tick;
  RunFrames(10);
  EXPECT_EQ(battleA->GSM->tick, before + 10);
  In(b, [&] { RoomClient::Instance().Objects().SetPool(nullptr); });
}

}  // namespace
}  // namespace Viza
