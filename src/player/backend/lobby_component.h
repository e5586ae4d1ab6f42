#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/routine.h"
#include "player/backend/callbacks.h"

namespace Viza {

struct AdditionalTowerInfo;
struct AddedResult;
struct LeaderboardPlayer;
struct PlayerProfileData;
enum class MailReadType;

/// The lobby's calls for the player's own account. Each ends in exactly one of its callbacks, which may be
/// absent; `onFinished` comes on every outcome. What is paid flies from `effectFrom`.
namespace LobbyComponent {

using Done = std::function<void()>;

/// The first change is free; `diamonds` is the price that the player has read.
void BuyChangeNickname(const std::string& nickname, int diamonds,
                       std::function<void(const std::string& nickname, bool isFree)> onChanged,
                       ErrorAction onError);
/// Takes the reward of a step of the trophy road.
void EarnTrophyReward(int trophy, std::function<void(const AddedResult&)> onEarn, ErrorAction onError = {},
                      Done onFinished = {});

// ---- Mail

void UpdateInbox(Done onSuccess, ErrorAction onError);
/// Takes the rewards of one letter, or of all (then without an id). The error brings its reason.
void ReadInbox(
    MailReadType type, const std::string& mailId,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onSuccess,
    ErrorAction onError = {}, Done onFinished = {});

// ---- Tickets and hearts

void ConsumeMirrorModeTicket(Vec2 effectFrom, Done onPaied, ErrorAction onError = {});
void ReturnMirrorModeTicket(Vec2 effectFrom, Done onPaied, ErrorAction onError = {});
void MirrorModeTicketBuyAndUse(Vec2 effectFrom, Done onPaied, ErrorAction onError = {});
/// `refilled`: there was one already that the game did not know of, and nothing was paid.
void RefillDungegonHeart(Vec2 effectFrom, std::function<void(bool refilled)> onSuccess,
                         ErrorAction onError = {}, Done onFinished = {});
void EarnDungeonHeart(int requestValue, bool isAdWatched, std::function<void(bool refilled)> onSuccess,
                      ErrorAction onError = {}, Done onFinished = {});
void RenewTickets(Done onCompleted, ErrorAction onError);
/// `onNeedRefresh` comes in place of `onFinished` when there was one already, and nothing was paid.
void CoopTicketRefill(Vec2 effectFrom, Done onFinished, ErrorAction onError, Done onNeedRefresh);
void CoopTicketAddValue(int requestValue, bool fromAd, Done onSucceed, ErrorAction onError = {},
                        Done onFinished = {});

/// Takes the help that is offered after some lost games, for an advertisement.
void EarnSupportDeal(std::function<void(const std::vector<AddedResult>&)> onSuccess, ErrorAction onError = {},
                     Done onFinished = {});

// ---- Settings

void UpdatePushToken(const std::string& token, Done onSuccess, ErrorAction onError = {});
/// Sends the player's language, flag and wish for push messages.
void UpdateSetting(Done onComplete, ErrorAction onError);
/// The same for whoever doesn't wait: without a line the account hears of it later.
void SaveSettings(Done onComplete = {});

// ---- Other players

/// Brings the key of the next page too; 0 after the last.
using OnLeaderboard = std::function<void(const std::vector<LeaderboardPlayer>&, int nextPage)>;
void GetGlobalLeaderboard(int seasonNumber, OnLeaderboard onComplete, ErrorAction onError = {});
void GetGlobalLeaderboardWithKey(int seasonNumber, bool isBeginner, int pagenationKey,
                                 OnLeaderboard onComplete, ErrorAction onError = {});
/// Another player's profile, or the player's own. Kept for five minutes while the scene lasts.
Routine GetProfileAsync(std::string targetUserId, std::function<void(const PlayerProfileData&)> succeed,
                        std::function<void()> failed);

}  // namespace LobbyComponent
}  // namespace Viza
