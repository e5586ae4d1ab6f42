#include <gtest/gtest.h>

#include <random>

#include "bots/bot_client.h"
#include "bots/bots.h"
#include "fixtures/content_copy.h"
#include "services/embedded_services.h"

namespace Viza {
namespace {

/// A player with a manipulated client: with each valid message it also sends several changed copies.
class MessageChanger {
 public:
  MessageChanger(EmbeddedServices& services, World& world, std::uint32_t seed)
      : m_services(services), m_random(seed) {
    ConnectWorld(
        world,
        [this](ServiceRequest request, auto done) {
          for (int i = 0; i < kChangedCopies; ++i) {
            ServiceRequest changed = request;
            Change(RandomBelow(5) == 0 ? changed.path : RandomBelow(5) == 0 ? changed.query : changed.body);
            m_services.QueueRequest(std::move(changed), [](const ServiceReply&) {});
          }
          m_services.QueueRequest(std::move(request), std::move(done));
        },
        [this] { return std::make_unique<ChangingConnection>(m_services.GetRooms().Connect(), *this); });
  }

 private:
  using Message = std::vector<std::uint8_t>;
  static constexpr int kChangedCopies = 8;

  struct ChangingConnection : RoomConnection {
    ChangingConnection(std::unique_ptr<RoomConnection> link, MessageChanger& messageChanger)
        : link(std::move(link)), changer(messageChanger) {}
    void Send(Message message, Delivery delivery) override {
      link->Send(message, delivery);
      for (int i = 0; i < kChangedCopies; ++i) {
        Message changed = message;
        changer.Change(changed);
        link->Send(std::move(changed), delivery);
      }
    }
    bool TryReceive(Message& message) override { return link->TryReceive(message); }
    bool IsLost() const override { return link->IsLost(); }
    std::unique_ptr<RoomConnection> link;
    MessageChanger& changer;
  };

  std::size_t RandomBelow(std::size_t limit) { return m_random() % limit; }
  /// Changes, removes or repeats some bytes, up to three times.
  template <class Text>
  void Change(Text& text) {
    for (std::size_t times = 1 + RandomBelow(3); times > 0 && !text.empty(); --times) {
      const auto at = text.begin() + static_cast<std::ptrdiff_t>(RandomBelow(text.size()));
      constexpr std::array kSpecialBytes{0x00, 0x01, 0x7f, 0x80, 0xff, 0x22, 0x2d, 0x39};
      switch (RandomBelow(5)) {
        case 0:
          *at = static_cast<typename Text::value_type>(RandomBelow(256));
          break;
        case 1:
          *at = static_cast<typename Text::value_type>(kSpecialBytes[RandomBelow(kSpecialBytes.size())]);
          break;
        case 2:
          *at = static_cast<typename Text::value_type>(*at ^ (1 << RandomBelow(8)));
          break;
        case 3:
          text.erase(at, at + std::min<std::ptrdiff_t>(text.end() - at,
                                                       1 + static_cast<std::ptrdiff_t>(RandomBelow(8))));
          break;
        default:
          const Text again(at, text.end());
          text.insert(text.end(), again.begin(), again.end());
      }
    }
  }

  EmbeddedServices& m_services;
  std::mt19937 m_random;
};

/// One player sends manipulated messages. Another player must still be able to play afterwards, and the
/// server must not log errors. Each repetition (--gtest_repeat=20) sends different messages. Built with
/// SANITIZE=1, the test also finds faults that have no visible effect yet.
TEST(ChangedMessages, DoNotHarmTheServerOrOtherPlayers) {
  static std::uint32_t s_seed = 0;
  SCOPED_TRACE("seed " + std::to_string(++s_seed));
  std::vector<std::string> errors;
  const LogSink log = [&](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) errors.emplace_back(line);
  };
  EmbeddedServices services({.content = ContentFolderForTestClock(),
                             .generatedContentFolder = ASSETS_BUILT,
                             .seed = s_seed,
                             .logSink = log});
  const Bots bots(services, 1, [](auto, auto) {});
  std::int64_t now = 1'000;
  const auto plays = [&](World& world, int seconds) {
    const World::Scope scope(world);
    SetLogSink([](auto, auto) {});
    BotClient& person = BotClient::Create("person");
    person.maxBattleSeconds = static_cast<float>(seconds);
    for (const std::int64_t end = now + 1'000 * (seconds + 30); !person.HasEnded() && now < end;) {
      now += 20;
      services.Step(now, 1'700'000'000 + now / 1'000);
      world.RunFrame(0.02f);
    }
    return person.HasBegunBattle();
  };
  {
    World world({.dataFolder = {}, .virtualUtc = 1'700'000'000});
    const MessageChanger messageChanger(services, world, s_seed);
    plays(world, 60);
  }
  World world({.dataFolder = {}, .virtualUtc = 1'700'000'000 + now / 1'000});
  services.Connect(world);
  EXPECT_TRUE(plays(world, 5)) << "other players should still be able to play";
  EXPECT_EQ(errors, std::vector<std::string>());
}

}  // namespace
}  // namespace Viza
