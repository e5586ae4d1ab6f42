#include "online/protocol_version.h"

#include <gtest/gtest.h>

#include <boost/core/demangle.hpp>
#include <typeinfo>

#include "fixtures/no_errors.h"
#include "fixtures/two_worlds.h"
#include "online/accounts/versioned_reply.h"
#include "online/chat/chat_messages.h"
#include "online/rooms/room_messages.h"
#include "online/rooms/match_requests.h"
#include "rules/battles/property_info.h"
#include "rules/quests/quest_kinds.h"
#include "services/fingerprint.h"
#include "services/functions/server_functions.h"
#include "services/services.h"

namespace Viza {
namespace {

// ---- The protocol

template <class T>
struct ElementOf {};
template <class T>
struct ElementOf<std::vector<T>> {
  using Type = T;
};

/// Describes a type: the values of an enum, or the members of a record in the order in which a message
/// contains them.
template <class T>
std::string ShapeOf() {
  std::string shape;
  if constexpr (std::is_enum_v<T>) {
    for (const auto& [value, name] : kValues<T>)
      shape += std::string(name) + '=' + std::to_string(static_cast<int>(value)) + ' ';
  } else if constexpr (requires { typename ElementOf<T>::Type; }) {
    shape = '[' + ShapeOf<typename ElementOf<T>::Type>() + ']';
  } else if constexpr (boost::describe::has_describe_members<T>::value) {
    boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
        [&]<class Member>(Member member) {
          using Type = std::remove_reference_t<decltype(std::declval<T&>().*Member::pointer)>;
          shape += std::string(member.name) + ": " + ShapeOf<Type>() + ", ";
        });
  } else {
    shape = boost::core::demangle(typeid(T).name());
  }
  return shape;
}

template <class Messages>
void AddMessages(Fingerprint& all) {
  boost::mp11::mp_for_each<boost::mp11::mp_transform<std::type_identity, Messages>>(
      [&]<class T>(std::type_identity<T>) {
        all.Add(boost::core::demangle(typeid(T).name())).Add(ShapeOf<T>());
      });
}

template <class... Records>
void AddRecords(Fingerprint& all) {
  (all.Add(JsonTypeOf<Records>::type.Shape()), ...);
}

/// Skips functions that exist only in tests. Their names begin with "test".
void AddExchanges(Fingerprint& all, const std::map<std::string_view, CallTypes>& exchanges) {
  for (const auto& [name, exchange] : exchanges)
    if (!name.starts_with("test")) all.Add(name).Add(exchange.request->Shape()).Add(exchange.reply->Shape());
}

void AddProperties(Fingerprint& all, const PropertyInfos& rows) {
  for (const auto& [name, row] : std::map(rows.begin(), rows.end())) {
    Bytes start;
    RoomWriter(start).Put(RoomTable{{name, row.start}});
    all.Add(std::to_string(static_cast<int>(row.writer)) + ' ' + std::to_string(row.type) + ' ' +
            std::string(start.begin(), start.end()));
  }
}

TEST(Protocol, ChangedMessagesRequireANewVersion) {
  Services services({.log = NoErrors()});
  Fingerprint all;
  AddMessages<ToServer::Any>(all);
  AddMessages<ToClient::Any>(all);
  AddMessages<RoomValue::variant>(all);
  AddMessages<ChatToServer::Any>(all);
  AddMessages<ChatToClient::Any>(all);
  AddProperties(all, GetMemberPropertyInfos());
  AddProperties(all, GetRoomPropertyInfos());
  AddRecords<RoomNameInfo::RequestParam, RoomNameInfo, RoomNameInfoGlobal::GlobalRequestParam,
             CreatePasswordRoomInfo::RequestParam, CreatePasswordRoomInfo,
             CheckPasswordRoomInfo::RequestParam, CheckPasswordRoomInfo, CancelledMatch::RequestParam,
             GetRejoinRoom::RequestParam, GetRejoinRoom>(all);
  // Messages contain the names of these values, and older clients don't know new ones.
  for (const std::string& kinds : {ShapeOf<QuestType>(), ShapeOf<NewQuestType>(),
                                   ShapeOf<SevenDaysMissionType>(), ShapeOf<AchievementType>()})
    all.Add(kinds);
  AddExchanges(all, services.GetAccounts().GetCallTypes());
  AddExchanges(all, ServerFunctions::GetCallTypes());
  EXPECT_EQ(all.ToPositiveInt(), kProtocolFingerprint)
      << "The messages between client and server have changed: in "
         "src/online/protocol_version.h, raise kProtocolVersion by 1 and set kProtocolFingerprint to "
      << all.ToPositiveInt() << ".";
}

/// Clients with another protocol version must still understand the message that names the version.
TEST(Protocol, AllVersionsUseTheSameVersionMessage) {
  EXPECT_EQ(WriteVersionMessage(7), (Bytes{0xFE, 7, 0, 0, 0}));
  EXPECT_EQ(ReadVersionMessage(WriteVersionMessage(1'000'000)), 1'000'000);
  EXPECT_FALSE(ReadVersionMessage(Bytes{0xFE, 7, 0, 0}));
  ToServer::Any older;
  EXPECT_FALSE(ReadRoomMessage(WriteVersionMessage(), older)) << "an older server should skip this message";
}

// ---- Different protocol versions

TEST(Protocol, RefusesClientsOfAnotherVersion) {
  Services services({.log = NoErrors()});
  const auto ask = [&](const std::string& path, int conversation) {
    const std::string login = R"({"CustomId":"a","CreateAccount":true})";
    return services.Handle({.path = path, .body = login, .protocolVersion = conversation}, 1'700'000'000)
        .body;
  };
  const auto errorOf = [&](int conversation) {
    return AccountErrorCode(
        ReadJson<AccountReply>(ask("/account/LoginWithCustomID", conversation))->errorCode);
  };
  EXPECT_EQ(errorOf(kProtocolVersion), AccountErrorCode::None);
  EXPECT_EQ(errorOf(kProtocolVersion + 1), AccountErrorCode::UpdateDue);
  EXPECT_EQ(ReadJson<VersionedReply>(ask("/account/LoginWithCustomID", kProtocolVersion - 1))->conversation,
            kProtocolVersion)
      << "the reply should tell the client which side is out of date";
  const std::string version = "/content/version/version_info";
  for (const int other : {0, kProtocolVersion - 1, kProtocolVersion + 1})
    EXPECT_EQ(ReadVersionConflictFile(ask(version, other)), kProtocolVersion)
        << "protocol version of the client: " << other;
  EXPECT_FALSE(ReadVersionConflictFile(ask(version, kProtocolVersion)));
}

/// A connection to a room service with another protocol version.
class OtherRooms : public RoomConnection {
 public:
  explicit OtherRooms(std::unique_ptr<RoomConnection> link) : m_link(std::move(link)) {}
  void Send(Bytes message, Delivery delivery) override { m_link->Send(std::move(message), delivery); }
  bool TryReceive(Bytes& message) override {
    if (!m_link->TryReceive(message)) return false;
    if (ReadVersionMessage(message)) message = WriteVersionMessage(kProtocolVersion + 1);
    return true;
  }
  bool IsLost() const override { return m_link->IsLost(); }

 private:
  std::unique_ptr<RoomConnection> m_link;
};

TEST_F(TwoWorlds, RefuseARoomServiceOfAnotherVersion) {
  ClientOf(a).SetConnectionFactory(
      [this] { return std::make_unique<OtherRooms>(services.GetRooms().Connect()); });
  ConnectBoth();
  RunFrames(5);
  EXPECT_FALSE(ClientOf(a).IsConnected());
  EXPECT_TRUE(ClientOf(b).IsReady());
}

}  // namespace
}  // namespace Viza
