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

/// Server calls of the lobby. Unless a comment says otherwise, `onFinished` is called after the success or
/// the error callback. Callbacks may be empty.
namespace LobbyComponent {

using Done = std::function<void()>;

/// Changes the player's nickname. The first name and the first change are free. Otherwise `diamonds` is the
/// price that was displayed to the player.
void BuyChangeNickname(const std::string& nickname, int diamonds,
                       std::function<void(const std::string& nickname, bool isFree)> onChanged,
                       ErrorAction onError);
/// Claims the reward at this number of trophies on the trophy road.
void EarnTrophyReward(int trophy, std::function<void(const AddedResult&)> onEarn, ErrorAction onError = {},
                      Done onFinished = {});

// ---- Mail

void UpdateInbox(Done onSuccess, ErrorAction onError);
/// Claims the rewards of one mail, or of all unread mail (`mailId` is empty then).
void ReadInbox(
    MailReadType type, const std::string& mailId,
    std::function<void(const std::vector<AddedResult>&, const std::vector<AdditionalTowerInfo>&)> onSuccess,
    ErrorAction onError = {}, Done onFinished = {});

// ---- Tickets, hearts and the support deal

void ConsumeMirrorModeTicket(Vec2 effectFrom, Done onSuccess, ErrorAction onError = {});
void ReturnMirrorModeTicket(Vec2 effectFrom, Done onSuccess, ErrorAction onError = {});
void MirrorModeTicketBuyAndUse(Vec2 effectFrom, Done onSuccess, ErrorAction onError = {});
/// Buys one dungeon heart. The player pays nothing if the server has just added a heart by itself, or if the
/// hearts are full. `refilled` is true then.
void RefillDungegonHeart(Vec2 effectFrom, std::function<void(bool refilled)> onSuccess,
                         ErrorAction onError = {}, Done onFinished = {});
void EarnDungeonHeart(int requestValue, bool isAdWatched, std::function<void(bool refilled)> onSuccess,
                      ErrorAction onError = {}, Done onFinished = {});
void RenewTickets(Done onCompleted, ErrorAction onError);
/// Buys one ticket for co-op games. If the server has just added a ticket by itself, or if the tickets are
/// full, the player pays nothing, and `onNeedRefresh` is called instead of `onFinished`. Unlike in the other
/// calls, `onFinished` is only called after a success.
void CoopTicketRefill(Vec2 effectFrom, Done onFinished, ErrorAction onError, Done onNeedRefresh);
void CoopTicketAddValue(int requestValue, bool fromAd, Done onSucceed, ErrorAction onError = {},
                        Done onFinished = {});

/// Claims the support deal in return for watching an advertisement. The game offers it to players who have
/// won few of their last duels.
void EarnSupportDeal(std::function<void(const std::vector<AddedResult>&)> onSuccess, ErrorAction onError = {},
                     Done onFinished = {});

// ---- Settings

void UpdatePushToken(const std::string& token, Done onSuccess, ErrorAction onError = {});
/// Sends the player's language, flag and choice about push notifications. If the server can't be reached,
/// they are saved later, unless `onError` restores the old ones and saves them.
void UpdateSetting(Done onComplete = {}, ErrorAction onError = {});

// ---- Other players

/// `nextPageKey` is the key of the next page, or 0 if there is none.
using OnLeaderboard = std::function<void(const std::vector<LeaderboardPlayer>&, int nextPageKey)>;
void GetGlobalLeaderboard(int seasonNumber, OnLeaderboard onComplete, ErrorAction onError = {});
void GetGlobalLeaderboardWithKey(int seasonNumber, bool isBeginner, int paginationKey,
                                 OnLeaderboard onComplete, ErrorAction onError = {});
/// Passes the profile of any player to `succeed`. Profiles of other players are cached for five minutes, or
/// until the scene ends.
Routine GetProfileAsync(std::string targetUserId, std::function<void(const PlayerProfileData&)> succeed,
                        std::function<void()> failed);

}  // namespace LobbyComponent
}  // namespace Viza
