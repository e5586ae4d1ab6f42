#pragma once
#include "battle/core/monsters/mono_installation.h"

namespace Viza {

class RoomTable;

/// What lies on one side's path. The master asks for it by an event of the room, which is kept for those who
/// come later, and every client sets it up when the event arrives.
class InstallationManager {
 public:
  static constexpr int CREATE_INSTALLATION_EVENT = 101, DESTROY_INSTALLATION_EVENT = 102;
  static constexpr int kMostMines = 300;

  explicit InstallationManager(Player& side) : player(side) {}
  // On the master
  void RequestSetupInstallation(int id, float distanceRate, RoomValues data);
  void RequestRemoveInstallation(int id, float distanceRate);
  void Clear();  // whatever lies or runs here
  /// For both sides' managers: each takes what concerns its own path.
  void OnNetworkEvent(int code, const RoomTable& content);
  void OnMasterSwitched();

  /// Lets everything on the monster's way act on it: fixed ones up to its front, then all that move, which
  /// run over both roads of two partners.
  void ActOnPath(Monster& monster) {
    if (!m_spots.empty() || !movingInstallations.empty()) Act(monster);
  }
  void OnFrame(float frameTime);
  void LetWork(MonoInstallation& one) { m_working.push_back(&one); }

  const std::vector<std::unique_ptr<MonoInstallation>>& Installations() const { return installations; }
  std::vector<IInstallation*> movingInstallations;  // room objects, which enter and leave by themselves

 private:
  void Act(Monster& monster);
  void SetupMonoInstallationOnScene(int id, const RoomValues& data);
  std::unique_ptr<MonoInstallation> Take(InstallationType type);
  void DestroyMonoInstallation(int id);
  void LimitMines();

  Player& player;
  std::vector<std::unique_ptr<MonoInstallation>> installations;  // by distance
  struct Spot {
    float distance, reach;
  };
  std::vector<Spot> m_spots;                              // theirs, quick to search
  std::vector<int> m_ids;                                 // theirs
  std::vector<MonoInstallation*> m_working;               // those that have something to do
  std::vector<std::unique_ptr<MonoInstallation>> m_idle;  // will be laid again
};

}  // namespace Viza
