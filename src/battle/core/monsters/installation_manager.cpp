#include "battle/core/monsters/installation_manager.h"

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"

namespace Viza {

// ---- What the master asks for

void InstallationManager::RequestSetupInstallation(int id, float distanceRate, RoomValues data) {
  if (!player.battle.IsMaster()) return;
  RoomClient::Instance().RaiseEvent(CREATE_INSTALLATION_EVENT,
                                    {{"installId", id},
                                     {"distanceRate", distanceRate},
                                     {"userId", player.UserId()},
                                     {"data", std::move(data)}},
                                    Keeping::Keep);
}
/// Whoever comes from now on hears nothing of it.
void InstallationManager::RequestRemoveInstallation(int id, float distanceRate) {
  if (!player.battle.IsMaster()) return;
  RoomClient& client = RoomClient::Instance();
  client.RaiseEvent(CREATE_INSTALLATION_EVENT, {{"installId", id}}, Keeping::TakeBack);
  client.RaiseEvent(DESTROY_INSTALLATION_EVENT,
                    {{"installId", id}, {"distanceRate", distanceRate}, {"userId", player.UserId()}});
}

/// The new master takes away what has ended meanwhile. In co-op its monsters come from the other end.
void InstallationManager::OnMasterSwitched() {
  for (const auto& one : installations) {
    one->Lie();
    if (!one->alive) RequestRemoveInstallation(one->InstallationId, one->DistanceRate);
  }
}

// ---- What every client does then

void InstallationManager::OnNetworkEvent(int code, const RoomTable& content) {
  const auto id = content.Get<int>("installId", -1);
  if (id < 0 || content.Get<std::string>("userId") != player.UserId()) return;
  if (code == CREATE_INSTALLATION_EVENT) SetupMonoInstallationOnScene(id, content.Get<RoomValues>("data"));
  if (code == DESTROY_INSTALLATION_EVENT) DestroyMonoInstallation(id);
}

void InstallationManager::SetupMonoInstallationOnScene(int id, const RoomValues& data) {
  const int* type = data.empty() ? nullptr : data[0].As<int>();
  if (!type || std::ranges::find(m_ids, id) != m_ids.end()) return;
  auto made = InstallationFactory::CreateInstance(static_cast<InstallationType>(*type));
  if (!made || !made->Init(player, id, data)) return;
  made->type = static_cast<InstallationType>(*type);
  LetWork(*made);
  const auto place = std::ranges::upper_bound(m_distances, made->distance) - m_distances.begin();
  m_distances.insert(m_distances.begin() + place, made->distance);
  m_ids.insert(m_ids.begin() + place, id);
  installations.insert(installations.begin() + place, std::move(made));
}

void InstallationManager::DestroyMonoInstallation(int id) {
  const auto found = std::ranges::find(m_ids, id);
  if (found == m_ids.end()) return;
  const auto place = found - m_ids.begin();
  std::erase(m_working, installations[static_cast<std::size_t>(place)].get());
  m_distances.erase(m_distances.begin() + place);
  m_ids.erase(found);
  installations.erase(installations.begin() + place);
}

// ---- Each step

void InstallationManager::ActOnPath(Monster& monster) {
  const float behind = monster.distance - monster.Radius() - MonoInstallation::kWidestRadius;
  const float limit = monster.distance + monster.Radius();
  const auto first = std::ranges::lower_bound(m_distances, behind);
  for (auto i = static_cast<std::size_t>(first - m_distances.begin());
       i < m_distances.size() && m_distances[i] <= limit && monster.IsActive(); ++i)
    installations[i]->Act(monster);
  for (IInstallation* moving : movingInstallations)
    if (monster.IsActive()) moving->Act(monster);
}

void InstallationManager::OnFrame(float frameTime) {
  for (std::size_t i = movingInstallations.size(); i-- > 0;)  // one may take itself out
    movingInstallations[i]->Work(frameTime);
  std::erase_if(m_working, [=](MonoInstallation* one) { return !one->Work(frameTime); });
}

}  // namespace Viza
