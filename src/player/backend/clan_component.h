#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "engine/world.h"
#include "online/asking.h"
#include "player/clans/clan_data.h"

namespace Viza {

struct CloudScriptError;

/// The player's clan, and all that can be done in, with and to clans.
///
/// The operations run in the caller's routine and end with exactly one of the callbacks. After a success the
/// player's clan has changed, the scene has heard of it, and the other members' games are told by the chat.
namespace ClanComponent {

using OnClanFailed = std::function<void(const CloudScriptError&)>;

/// The player's own clan; null outside of clans.
inline PerWorld<SharedClan> Data;
inline bool Joined() { return *Data && !(*Data)->Key.Id.empty(); }
bool IsMyClan(const std::string& id);
bool IsMyClanByName(const std::string& name);

/// Reads whether there is one, and which. Who has lost his hears of it, as from DeletedByAdmin.
void Load(OnHeard onEnd = {});
void RemoveCache();

/// Another look at one clan; the player's own stays as it was. Its name isn't asked for.
Routine GetClanAsync(EntityKey clan, std::string name, std::function<void(SharedClan)> onSuccess,
                     OnClanFailed onFailed);
/// Brings the player's own up to date, in the background.
void Refresh();
/// The player is out: an administrator has ended it.
void DeletedByAdmin();

Routine Create(CreateClanArgs args, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Edit(EditClanArgs args, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Join(EntityKey clan, std::string name, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Apply(SharedClan clan, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Leave(std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Delete(std::function<void()> onSuccess, OnClanFailed onFailed);

// For those who manage the clan.
Routine GetApplications(std::function<void(std::vector<ClanApplicationUser>)> onSuccess,
                        OnClanFailed onFailed);
Routine Accept(ClanApplicationUser user, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Rejects(std::vector<ClanApplicationUser> users, std::function<void()> onSuccess,
                OnClanFailed onFailed);
Routine GetBlocks(std::function<void(std::vector<ClanBlockUser>)> onSuccess, OnClanFailed onFailed);
Routine Unblocks(std::vector<ClanBlockUser> users, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Ban(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Kickout(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine MemberToCo_admin(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed);
Routine Co_adminToMember(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed);
/// Hands the clan over.
Routine Co_adminToAdmin(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed);

/// A page of the clans whose names are like the text, or of those recommended to the player when it is empty.
Routine GetList(std::string text, std::optional<ClanListStartKey> next,
                std::function<void(const GetClanListResponse&)> onSuccess,
                std::function<void()> onFailed = {}, Patience patience = {.seconds = 20});

}  // namespace ClanComponent
}  // namespace Viza
