#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "engine/world.h"
#include "online/retry.h"
#include "player/clans/clan_data.h"

namespace Viza {

struct CloudScriptError;

/// The player's clan, and the operations on clans. The operations that return a Routine run in the caller's
/// routine. They end with one of the callbacks. The other members get a chat message when a player joins or
/// leaves, when a role changes, and when the clan is deleted.
namespace ClanComponent {

using OnFailed = std::function<void(const CloudScriptError&)>;

/// The player's clan, or null.
inline PerWorld<SharedClan> Data;
inline bool Joined() { return *Data && !(*Data)->Key.Id.empty(); }
bool IsMyClan(const std::string& id);
bool IsMyClanByName(const std::string& name);

/// Requests the player's clan and loads it. If the player isn't in a clan, calls DeletedByAdmin.
void Load(RequestCallback onEnd = {});
void RemoveCache();

/// Reads any clan, without changing `Data`. The caller provides the clan's name, because the server's reply
/// doesn't contain it.
Routine GetClanAsync(EntityKey clan, std::string name, std::function<void(SharedClan)> onSuccess,
                     OnFailed onFailed);
/// Reads the player's clan again in the background.
void Refresh();
/// Forgets the player's clan. If there was one, notifies the scene.
void DeletedByAdmin();

Routine Create(CreateClanArgs args, std::function<void()> onSuccess, OnFailed onFailed);
Routine Edit(EditClanArgs args, std::function<void()> onSuccess, OnFailed onFailed);
Routine Join(EntityKey clan, std::string name, std::function<void()> onSuccess, OnFailed onFailed);
Routine Apply(SharedClan clan, std::function<void()> onSuccess, OnFailed onFailed);
Routine Leave(std::function<void()> onSuccess, OnFailed onFailed);
Routine Delete(std::function<void()> onSuccess, OnFailed onFailed);

// Operations for the clan's admin and co-admins. Only the admin can change roles.
Routine GetApplications(std::function<void(std::vector<ClanApplicationUser>)> onSuccess, OnFailed onFailed);
Routine Accept(ClanApplicationUser user, std::function<void()> onSuccess, OnFailed onFailed);
Routine Rejects(std::vector<ClanApplicationUser> users, std::function<void()> onSuccess, OnFailed onFailed);
Routine GetBlocks(std::function<void(std::vector<ClanBlockUser>)> onSuccess, OnFailed onFailed);
Routine Unblocks(std::vector<ClanBlockUser> users, std::function<void()> onSuccess, OnFailed onFailed);
Routine Ban(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed);
Routine Kickout(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed);
Routine MemberToCo_admin(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed);
Routine Co_adminToMember(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed);
/// Makes a co-admin the clan's new admin. The player, who was the admin until then, becomes a co-admin.
Routine Co_adminToAdmin(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed);

/// Requests clans whose names contain the text. If the text is empty, requests a page of clans recommended to
/// the player; `next` is the key of that page.
Routine GetList(std::string text, std::optional<ClanListStartKey> next,
                std::function<void(const GetClanListResponse&)> onSuccess,
                std::function<void()> onFailed = {}, RetryPolicy retryPolicy = {.timeoutSeconds = 20});

}  // namespace ClanComponent
}  // namespace Viza
