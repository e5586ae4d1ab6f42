#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/describe.h"
#include "engine/json_value.h"
#include "engine/ordered_map.h"

// The calls of the account service. Each call is a record of its parameters, and its `Result` is the record
// that `AccountReply::data` contains. Client and server share these records, so the compiler checks that they
// match.

#define ACCOUNT_CALL(Call, ResultType, ...)        \
  static constexpr std::string_view kName = #Call; \
  using Result = ResultType;                       \
  BOOST_DESCRIBE_CLASS(Call, (), (__VA_ARGS__), (), ())

namespace Viza {

// ---- Records that several calls share

struct EmptyResult {};
BOOST_DESCRIBE_STRUCT(EmptyResult, (), ())

struct EntityKey {
  std::string Id, Type;
};
BOOST_DESCRIBE_STRUCT(EntityKey, (), (Id, Type))

struct LoginEntity {
  EntityKey Entity;
};
BOOST_DESCRIBE_STRUCT(LoginEntity, (), (Entity))

/// The ways to sign in to an account, except with a password. Those with an empty id aren't linked.
struct UserAccountInfo {
  struct Google {
    std::string GoogleId, GoogleName;
    BOOST_DESCRIBE_CLASS(Google, (), (GoogleId, GoogleName), (), ())
  } GoogleInfo;
  struct GameCenter {
    std::string GameCenterId;
    BOOST_DESCRIBE_CLASS(GameCenter, (), (GameCenterId), (), ())
  } GameCenterInfo;
  struct Facebook {
    std::string FacebookId, FullName;
    BOOST_DESCRIBE_CLASS(Facebook, (), (FacebookId, FullName), (), ())
  } FacebookInfo;
  struct Apple {
    std::string AppleSubjectId;
    BOOST_DESCRIBE_CLASS(Apple, (), (AppleSubjectId), (), ())
  } AppleAccountInfo;
  struct Android {
    std::string AndroidDeviceId;
    BOOST_DESCRIBE_CLASS(Android, (), (AndroidDeviceId), (), ())
  } AndroidDeviceInfo;
  struct Ios {
    std::string IosDeviceId;
    BOOST_DESCRIBE_CLASS(Ios, (), (IosDeviceId), (), ())
  } IosDeviceInfo;
  struct Custom {
    std::string CustomId;
    BOOST_DESCRIBE_CLASS(Custom, (), (CustomId), (), ())
  } CustomIdInfo;
};
BOOST_DESCRIBE_STRUCT(UserAccountInfo, (),
                      (GoogleInfo, GameCenterInfo, FacebookInfo, AppleAccountInfo, AndroidDeviceInfo,
                       IosDeviceInfo, CustomIdInfo))

struct UserDataRecord {
  std::string Value;  // JSON
};
BOOST_DESCRIBE_STRUCT(UserDataRecord, (), (Value))
using UserDataMap = OrderedMap<std::string, UserDataRecord>;

/// The parts of the player's information that a call requests.
struct InfoRequestParameters {
  bool GetUserAccountInfo = false, GetUserData = false, GetUserReadOnlyData = false,
       GetUserVirtualCurrency = false;
};
BOOST_DESCRIBE_STRUCT(InfoRequestParameters, (),
                      (GetUserAccountInfo, GetUserData, GetUserReadOnlyData, GetUserVirtualCurrency))

struct CombinedInfoPayload {
  std::optional<UserAccountInfo> AccountInfo;
  std::optional<UserDataMap> UserData, UserReadOnlyData;
  std::optional<OrderedMap<std::string, int>> UserVirtualCurrency;
};
BOOST_DESCRIBE_STRUCT(CombinedInfoPayload, (), (AccountInfo, UserData, UserReadOnlyData, UserVirtualCurrency))

struct LoginResult {
  std::string PlayFabId, SessionTicket;
  bool NewlyCreated = false;
  std::optional<LoginEntity> EntityToken;
  std::optional<CombinedInfoPayload> InfoResultPayload;
};
BOOST_DESCRIBE_STRUCT(LoginResult, (),
                      (PlayFabId, SessionTicket, NewlyCreated, EntityToken, InfoResultPayload))

// ---- Signing in

struct ProviderChallenge {
  std::string Text;
  std::int32_t ExpiresAt = 0;  // in Unix seconds
};
BOOST_DESCRIBE_STRUCT(ProviderChallenge, (), (Text, ExpiresAt))
/// Requests a text to sign with the player's private key for a sign-in provider. The signature proves the
/// player's identity there (provider_proof.h).
struct GetProviderChallenge {
  ACCOUNT_CALL(GetProviderChallenge, ProviderChallenge)
};

struct LoginWithAndroidDeviceID {
  std::string AndroidDevice, OS, AndroidDeviceId;
  bool CreateAccount = false;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithAndroidDeviceID, LoginResult, AndroidDevice, OS, AndroidDeviceId, CreateAccount,
               InfoRequestParameters)
};
struct LoginWithCustomID {
  std::string CustomId;
  bool CreateAccount = false;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithCustomID, LoginResult, CustomId, CreateAccount, InfoRequestParameters)
};
struct LoginWithEmailAddress {
  std::string Email, Password;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithEmailAddress, LoginResult, Email, Password, InfoRequestParameters)
};
struct LoginWithPlayFab {
  std::string Username, Password;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithPlayFab, LoginResult, Username, Password, InfoRequestParameters)
};
struct LoginWithFacebook {
  std::string AccessToken;
  bool CreateAccount = false;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithFacebook, LoginResult, AccessToken, CreateAccount, InfoRequestParameters)
};
struct LoginWithGoogleAccount {
  std::string ServerAuthCode;
  bool CreateAccount = false;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithGoogleAccount, LoginResult, ServerAuthCode, CreateAccount, InfoRequestParameters)
};
struct LoginWithGameCenter {
  std::string PlayerId, PublicKeyUrl, Salt, Signature, Timestamp;
  bool CreateAccount = false;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithGameCenter, LoginResult, PlayerId, PublicKeyUrl, Salt, Signature, Timestamp,
               CreateAccount, InfoRequestParameters)
};
struct LoginWithApple {
  std::string IdentityToken;
  bool CreateAccount = false;
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(LoginWithApple, LoginResult, IdentityToken, CreateAccount, InfoRequestParameters)
};

// ---- Linked ways to sign in

struct AddUsernamePassword {
  std::string Username, Email, Password;
  ACCOUNT_CALL(AddUsernamePassword, EmptyResult, Username, Email, Password)
};
struct LinkCustomID {
  std::string CustomId;
  bool ForceLink = false;
  ACCOUNT_CALL(LinkCustomID, EmptyResult, CustomId, ForceLink)
};
struct LinkFacebookAccount {
  std::string AccessToken;
  bool ForceLink = false;
  ACCOUNT_CALL(LinkFacebookAccount, EmptyResult, AccessToken, ForceLink)
};
struct LinkGoogleAccount {
  std::string ServerAuthCode;
  ACCOUNT_CALL(LinkGoogleAccount, EmptyResult, ServerAuthCode)
};
struct LinkGameCenterAccount {
  std::string GameCenterId, PublicKeyUrl, Salt, Signature, Timestamp;
  ACCOUNT_CALL(LinkGameCenterAccount, EmptyResult, GameCenterId, PublicKeyUrl, Salt, Signature, Timestamp)
};
struct LinkApple {
  std::string IdentityToken;
  bool ForceLink = false;
  ACCOUNT_CALL(LinkApple, EmptyResult, IdentityToken, ForceLink)
};
struct UnlinkAndroidDeviceID {
  std::string AndroidDeviceId;
  ACCOUNT_CALL(UnlinkAndroidDeviceID, EmptyResult, AndroidDeviceId)
};
struct UnlinkIOSDeviceID {
  std::string DeviceId;
  ACCOUNT_CALL(UnlinkIOSDeviceID, EmptyResult, DeviceId)
};
struct UnlinkCustomID {
  std::string CustomId;
  ACCOUNT_CALL(UnlinkCustomID, EmptyResult, CustomId)
};
struct UnlinkFacebookAccount {
  ACCOUNT_CALL(UnlinkFacebookAccount, EmptyResult)
};
struct UnlinkGoogleAccount {
  ACCOUNT_CALL(UnlinkGoogleAccount, EmptyResult)
};
struct UnlinkGameCenterAccount {
  ACCOUNT_CALL(UnlinkGameCenterAccount, EmptyResult)
};
struct UnlinkApple {
  ACCOUNT_CALL(UnlinkApple, EmptyResult)
};

// ---- The player's data and clan, and other calls

struct GetPlayerCombinedInfoResult {
  CombinedInfoPayload InfoResultPayload;
};
BOOST_DESCRIBE_STRUCT(GetPlayerCombinedInfoResult, (), (InfoResultPayload))
struct GetPlayerCombinedInfo {
  Viza::InfoRequestParameters InfoRequestParameters;
  ACCOUNT_CALL(GetPlayerCombinedInfo, GetPlayerCombinedInfoResult, InfoRequestParameters)
};
struct UpdateUserData {
  OrderedMap<std::string, std::string> Data;  // the values to set; other keys keep their values
  ACCOUNT_CALL(UpdateUserData, EmptyResult, Data)
};
struct UpdateAvatarUrl {
  std::string ImageUrl;
  ACCOUNT_CALL(UpdateAvatarUrl, EmptyResult, ImageUrl)
};
struct AndroidDevicePushNotificationRegistration {
  std::string DeviceToken;
  ACCOUNT_CALL(AndroidDevicePushNotificationRegistration, EmptyResult, DeviceToken)
};

struct PhotonAuthenticationToken {
  std::string PhotonCustomAuthenticationToken;
};
BOOST_DESCRIBE_STRUCT(PhotonAuthenticationToken, (), (PhotonCustomAuthenticationToken))
struct GetPhotonAuthenticationToken {
  std::string PhotonApplicationId;
  ACCOUNT_CALL(GetPhotonAuthenticationToken, PhotonAuthenticationToken, PhotonApplicationId)
};

struct GroupWithRoles {
  EntityKey Group;
  std::string GroupName;
};
BOOST_DESCRIBE_STRUCT(GroupWithRoles, (), (Group, GroupName))
struct ListMembershipResponse {
  std::vector<GroupWithRoles> Groups;
};
BOOST_DESCRIBE_STRUCT(ListMembershipResponse, (), (Groups))
/// Lists the player's clan as the only group, or no group.
struct ListMembership {
  EntityKey Entity;
  ACCOUNT_CALL(ListMembership, ListMembershipResponse, Entity)
};

/// The server only writes the event to its log.
struct WritePlayerEvent {
  std::string EventName;
  JsonObject Body;
  ACCOUNT_CALL(WritePlayerEvent, EmptyResult, EventName, Body)
};

// ---- Server functions

struct ScriptExecutionError {
  std::string Error, Message;
};
BOOST_DESCRIBE_STRUCT(ScriptExecutionError, (), (Error, Message))
struct ExecuteCloudScriptResult {
  JsonValue FunctionResult;
  std::optional<ScriptExecutionError> Error;
};
BOOST_DESCRIBE_STRUCT(ExecuteCloudScriptResult, (), (FunctionResult, Error))
struct ExecuteCloudScript {
  std::string FunctionName;
  JsonObject FunctionParameter;
  bool GeneratePlayStreamEvent = true;
  std::string RevisionSelection = "Live";
  int SpecificRevision = 0;
  ACCOUNT_CALL(ExecuteCloudScript, ExecuteCloudScriptResult, FunctionName, FunctionParameter,
               GeneratePlayStreamEvent, RevisionSelection, SpecificRevision)
};

enum class SessionUse { Needs, Opens, None };
template <class Call>
constexpr SessionUse kSessionUse = std::is_same_v<typename Call::Result, LoginResult> ? SessionUse::Opens
                                   : std::is_same_v<Call, GetProviderChallenge>       ? SessionUse::None
                                                                                      : SessionUse::Needs;

struct AccountReply {
  int errorCode = 0;  // an AccountErrorCode
  std::string errorMessage;
  OrderedMap<std::string, std::vector<std::string>> errorDetails;
  JsonValue data;
  std::int32_t time = 0;  // the server's time, in Unix seconds
};
BOOST_DESCRIBE_STRUCT(AccountReply, (), (errorCode, errorMessage, errorDetails, data, time))

}  // namespace Viza
