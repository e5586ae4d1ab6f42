#pragma once
#include "battle/core/monsters/mono_installation.h"

namespace Viza {

class RoomTable;

/// One side's objects on the path that act on monsters, such as mines. The master requests an object with a
/// fixed place by a room event, which the room keeps for clients that join later. All clients create the
/// object when they receive the event.
class InstallationManager {
 public:
  static constexpr int CREATE_INSTALLATION_EVENT = 101, DESTROY_INSTALLATION_EVENT = 102;
  static constexpr int kMaxLandmines = 300;
  /// As many as the room keeps for both sides. Only a manipulated master sends more.
  static constexpr std::size_t kMaxInstallations = 1'024;

  explicit InstallationManager(Player& side) : player(side) {}
  // Ignored unless this client is master
  void RequestSetupInstallation(int id, float distanceRate, RoomValues data);
  void RequestRemoveInstallation(int id, float distanceRate);
  void Clear();  // ends the work of all objects
  /// Creates or removes an object of this side. Ignores events for the other side's objects.
  void OnNetworkEvent(int code, const RoomTable& content);
  void OnMasterSwitched();

  /// Applies the effects of this side's objects that the monster touches: first those in fixed places, then
  /// the moving ones.
  void ActOnPath(Monster& monster) {
    if (!m_spots.empty() || !movingInstallations.empty()) Act(monster);
  }
  void OnFrame(float frameTime);
  void ScheduleWork(MonoInstallation& one) { m_workingInstallations.push_back(&one); }

  const std::vector<std::unique_ptr<MonoInstallation>>& Installations() const { return installations; }
  std::vector<IInstallation*> movingInstallations;  // network objects, which add and remove themselves

 private:
  void Act(Monster& monster);
  void SetupMonoInstallationOnScene(int id, const RoomValues& data);
  std::unique_ptr<MonoInstallation> TakeIdleOrCreate(InstallationType type);
  void DestroyMonoInstallation(int id);
  void RemoveExcessLandmine();

  Player& player;
  std::vector<std::unique_ptr<MonoInstallation>> installations;  // sorted by distance
  struct Spot {
    float distance, reach;
  };
  // Data of `installations` in the same order, for fast searches
  std::vector<Spot> m_spots;
  std::vector<int> m_ids;                                 // ids of `installations` in the same order
  std::vector<MonoInstallation*> m_workingInstallations;  // those whose `Work` must be called
  std::vector<std::unique_ptr<MonoInstallation>> m_idleInstallations;  // removed ones, kept for reuse
};

}  // namespace Viza
