#include "online/protocol_version.h"

#include <gtest/gtest.h>

#include <boost/core/demangle.hpp>
#include <typeinfo>

#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "fixtures/no_errors.h"
#include "fixtures/two_worlds.h"
#include "online/accounts/versioned_reply.h"
#include "online/chat/chat_messages.h"
#include "online/rooms/match_requests.h"
#include "online/rooms/room_messages.h"
#include "rules/battles/property_info.h"
#include "rules/quests/quest_kinds.h"
#include "rules/title_data_constants.h"
#include "rules/towers/viza_type.h"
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
std::string DescribeType() {
  std::string shape;
  if constexpr (std::is_enum_v<T>) {
    for (const auto& [value, name] : kValues<T>)
      shape += std::string(name) + '=' + std::to_string(static_cast<int>(value)) + ' ';
  } else if constexpr (requires { typename ElementOf<T>::Type; }) {
    shape = '[' + DescribeType<typename ElementOf<T>::Type>() + ']';
  } else if constexpr (boost::describe::has_describe_members<T>::value) {
    boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
        [&]<class Member>(Member member) {
          using Type = std::remove_reference_t<decltype(std::declval<T&>().*Member::pointer)>;
          shape += std::string(member.name) + ": " + DescribeType<Type>() + ", ";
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
        all.Add(boost::core::demangle(typeid(T).name())).Add(DescribeType<T>());
      });
}

template <class... Records>
void AddRecords(Fingerprint& all) {
  (all.Add(JsonTypeOf<Records>::type.DescribeStructure()), ...);
}

/// Skips functions that exist only in tests. Their names begin with "test".
void AddCallTypes(Fingerprint& all, const std::map<std::string_view, CallTypes>& callTypes) {
  for (const auto& [name, types] : callTypes)
    if (!name.starts_with("test"))
      all.Add(name).Add(types.request->DescribeStructure()).Add(types.reply->DescribeStructure());
}

void AddProperties(Fingerprint& all, const PropertyInfos& rows) {
  for (const auto& [name, row] : std::map(rows.begin(), rows.end())) {
    Bytes start;
    RoomWriter(start).Put(RoomTable{{name, row.startValue}});
    all.Add(std::to_string(static_cast<int>(row.writer)) + ' ' + std::to_string(row.type) + ' ' +
            std::string(start.begin(), start.end()));
  }
}

/// Adds the balance values that the code contains. Both players' games calculate the battle, so these values
/// have to be the same.
void AddBalance(Fingerprint& all) {
  World world;
  const World::Scope scope(world);
  all.Add(WriteJson(ConstantsTowers())).Add(WriteJson(ConstantsBoss())).Add(WriteJson(ConstantsGeneral()));
  const auto add = [&](auto... numbers) { (all.Add(std::to_string(numbers)), ...); };
  const auto addStats = [&](const TowerStats& stats) {
    add(stats.BaseCoolTime, stats.ClassLevelCoolTime, stats.PowerUpCoolTime);
    add(stats.BaseDamage, stats.ClassLevelDamage, stats.PowerUpDamage);
  };
  addStats(KingTowerBase().Stats());
  for (const auto& [type, name] : kValues<VizaType>) {
    const auto tower = NormalTowerBase::Make(type);
    if (!tower) continue;
    addStats(tower->Stats());
    for (const AdditionalStat& more :
         {tower->AdditionalAlpha(), tower->AdditionalBeta(), tower->AdditionalGamma()})
      add(more.value, more.classLevelStep, more.powerUpStep);
  }
}

TEST(Protocol, ChangedMessagesOrBalanceRequireANewVersion) {
  Services services({.logSink = MakeFailOnErrorSink()});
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
  for (const std::string& kinds : {DescribeType<QuestType>(), DescribeType<NewQuestType>(),
                                   DescribeType<SevenDaysMissionType>(), DescribeType<AchievementType>()})
    all.Add(kinds);
  AddCallTypes(all, services.GetAccountService().GetCallTypes());
  AddCallTypes(all, ServerFunctions::GetCallTypes());
  AddBalance(all);
  EXPECT_EQ(all.ToPositiveInt(), kProtocolFingerprint)
      << "The messages between client and server, or the balance values in the code, have changed: in "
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
  Services services({.logSink = MakeFailOnErrorSink()});
  const auto sendRequest = [&](const std::string& path, int protocolVersion) {
    const std::string login = R"({"CustomId":"a","CreateAccount":true})";
    return services.Handle({.path = path, .body = login, .protocolVersion = protocolVersion}, 1'700'000'000)
        .body;
  };
  const auto getError = [&](int protocolVersion) {
    return AccountErrorCode(
        ReadJson<AccountReply>(sendRequest("/account/LoginWithCustomID", protocolVersion))->errorCode);
  };
  EXPECT_EQ(getError(kProtocolVersion), AccountErrorCode::None);
  EXPECT_EQ(getError(kProtocolVersion + 1), AccountErrorCode::UpdateDue);
  EXPECT_EQ(
      ReadJson<VersionedReply>(sendRequest("/account/LoginWithCustomID", kProtocolVersion - 1))->conversation,
      kProtocolVersion)
      << "the reply should tell the client which side is out of date";
  const std::string version = "/content/version/version_info";
  for (const int other : {0, kProtocolVersion - 1, kProtocolVersion + 1})
    EXPECT_EQ(ReadVersionConflictReply(sendRequest(version, other)), kProtocolVersion)
        << "protocol version of the client: " << other;
  EXPECT_FALSE(ReadVersionConflictReply(sendRequest(version, kProtocolVersion)));
}

/// A connection to a room service with another protocol version.
class OtherVersionConnection : public RoomConnection {
 public:
  explicit OtherVersionConnection(std::unique_ptr<RoomConnection> link) : m_link(std::move(link)) {}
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
      [this] { return std::make_unique<OtherVersionConnection>(services.GetRooms().Connect()); });
  ConnectBoth();
  RunFrames(5);
  EXPECT_FALSE(ClientOf(a).IsConnected());
  EXPECT_TRUE(ClientOf(b).IsReady());
}

}  // namespace
}  // namespace Viza
