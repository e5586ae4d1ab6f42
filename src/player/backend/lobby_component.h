#pragma once
#include <functional>
#include <string>

/// The lobby's calls for the player's own account.
namespace Viza::LobbyComponent {

void UpdatePushToken(const std::string& token, std::function<void()> onSuccess,
                     std::function<void()> onError = {});
void UpdateInbox(std::function<void()> onSuccess, std::function<void()> onError);
void RenewTickets(std::function<void()> onCompleted, std::function<void()> onError);

}  // namespace Viza::LobbyComponent
