#include "battle/core/monsters/installation_manager.h"

#include "battle/core/battle.h"
#include "online/rooms/room_client.h"

namespace Viza {

// ---- Requests by the master

void InstallationManager::RequestSetupInstallation(int id, float distanceRate, RoomValues data) {
  if (!player.battle.IsMaster()) return;
  RoomTable content;  // filled in steps, because an initialiser list would copy the data
  content.entries.reserve(4);
  content.Set("installId", id);
  content.Set("distanceRate", distanceRate);
  content.Set("userId", player.UserId());
  content.Set("data", std::move(data));
  RoomClient::Instance().RaiseEvent(CREATE_INSTALLATION_EVENT, std::move(content),
                                    EventCaching::SendAndStore);
}
/// Removes the object on all clients. Also withdraws the kept event, so that clients that join later don't
/// create the object.
void InstallationManager::RequestRemoveInstallation(int id, float distanceRate) {
  if (!player.battle.IsMaster()) return;
  RoomClient& client = RoomClient::Instance();
  if (!client.IsOffline())  // offline no events are kept
    client.RaiseEvent(CREATE_INSTALLATION_EVENT, {{"installId", id}}, EventCaching::RemoveStored);
  client.RaiseEvent(DESTROY_INSTALLATION_EVENT,
                    {{"installId", id}, {"distanceRate", distanceRate}, {"userId", player.UserId()}});
}

/// If this client is the new master, removes the objects whose work has ended.
void InstallationManager::OnMasterSwitched() {
  for (const auto& one : installations)
    if (!one->alive) RequestRemoveInstallation(one->InstallationId, one->DistanceRate);
}

void InstallationManager::Clear() {
  for (const auto& one : installations)
    if (one->alive) one->Finish();
  for (std::size_t i = movingInstallations.size(); i-- > 0;) movingInstallations[i]->Finish();
}

// ---- Events, on all clients

void InstallationManager::OnNetworkEvent(int code, const RoomTable& content) {
  const auto id = content.Get<int>("installId", -1);
  const RoomValue *user = content.Find("userId"), *data = content.Find("data");
  const std::string* name = user ? user->As<std::string>() : nullptr;
  if (id < 0 || !name || *name != player.UserId()) return;
  const RoomValues* values = data ? data->As<RoomValues>() : nullptr;
  if (code == CREATE_INSTALLATION_EVENT && values) SetupMonoInstallationOnScene(id, *values);
  if (code == DESTROY_INSTALLATION_EVENT) DestroyMonoInstallation(id);
}

std::unique_ptr<MonoInstallation> InstallationManager::TakeIdleOrCreate(InstallationType type) {
  const auto idle = std::ranges::find(m_idleInstallations, type, [](const auto& one) { return one->type; });
  if (idle == m_idleInstallations.end()) return InstallationFactory::CreateInstance(type);
  std::swap(*idle, m_idleInstallations.back());
  auto taken = std::move(m_idleInstallations.back());
  m_idleInstallations.pop_back();
  return taken;
}

static bool IsLandmine(const MonoInstallation& one) {
  return one.type == InstallationType::Landmine || one.type == InstallationType::SpecialLandmine;
}

void InstallationManager::SetupMonoInstallationOnScene(int id, const RoomValues& data) {
  const int* type = data.empty() ? nullptr : data[0].As<int>();
  if (!type || m_ids.size() >= kMaxInstallations || std::ranges::find(m_ids, id) != m_ids.end()) return;
  auto made = TakeIdleOrCreate(static_cast<InstallationType>(*type));
  if (!made || !made->Init(player, id, data)) return;
  made->type = static_cast<InstallationType>(*type);
  const bool isLandmine = IsLandmine(*made);
  ScheduleWork(*made);
  const auto index = std::ranges::upper_bound(m_spots, made->distance, {}, &Spot::distance) - m_spots.begin();
  m_spots.insert(m_spots.begin() + index, {made->distance, made->Reach()});
  m_ids.insert(m_ids.begin() + index, id);
  installations.insert(installations.begin() + index, std::move(made));
  if (isLandmine) RemoveExcessLandmine();
}

/// Removes the oldest mine if there are too many. Mines stay until a monster comes, and the room keeps only a
/// limited number of events.
void InstallationManager::RemoveExcessLandmine() {
  MonoInstallation* oldest = nullptr;
  int count = 0;
  for (const auto& one : installations) {
    if (!one->alive || !IsLandmine(*one)) continue;
    ++count;
    if (!oldest || one->InstallationId < oldest->InstallationId) oldest = one.get();
  }
  if (count > kMaxLandmines) oldest->Finish();
}

void InstallationManager::DestroyMonoInstallation(int id) {
  const auto found = std::ranges::find(m_ids, id);
  if (found == m_ids.end()) return;
  const auto index = found - m_ids.begin();
  std::erase(m_workingInstallations, installations[static_cast<std::size_t>(index)].get());
  m_spots.erase(m_spots.begin() + index);
  m_ids.erase(found);
  m_idleInstallations.push_back(std::move(installations[static_cast<std::size_t>(index)]));
  installations.erase(installations.begin() + index);
}

// ---- Each step

void InstallationManager::Act(Monster& monster) {
  const float behind = monster.distance - monster.Radius() - MonoInstallation::kMaxReach;
  const float limit = monster.distance + monster.Radius();
  std::size_t i = 0;  // a linear search is faster here, as few objects remain behind a monster
  while (i < m_spots.size() && m_spots[i].distance < behind) ++i;
  for (; i < m_spots.size() && m_spots[i].distance <= limit && monster.IsActive(); ++i)
    if (std::abs(monster.distance - m_spots[i].distance) <= monster.Radius() + m_spots[i].reach)
      installations[i]->Act(monster);
  for (IInstallation* moving : movingInstallations)
    if (monster.IsActive()) moving->Act(monster);
}

void InstallationManager::OnFrame(float frameTime) {
  for (std::size_t i = movingInstallations.size(); i-- > 0;)  // an object may remove itself from the list
    movingInstallations[i]->Work(frameTime);
  std::erase_if(m_workingInstallations, [=](MonoInstallation* one) { return !one->Work(frameTime); });
}

}  // namespace Viza
