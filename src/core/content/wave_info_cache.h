#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"

namespace Viza {

struct DungeonWaveInfo;

/// Keeps the dungeons' wave files: in memory, in the data folder, and as new as the content server's.
class WaveInfoCache : public PersistentSingleton<WaveInfoCache> {
 public:
  /// Fetches the files of all dungeons of the title data.
  void Preload();
  /// Asks the content server which files have changed, and fetches those.
  void UpdateHashcodes();

  /// Whether the dungeon's waves are there. If not, they are fetched.
  bool CheckDungeon(const std::string& dungeonId) { return IsDungeonReady(dungeonId); }
  bool IsDungeonReady(const std::string& dungeonId);
  /// Whether the waves, or newer ones, are being fetched.
  bool IsUnderWay(const std::string& dungeonId) const;
  /// Null when they are not there.
  std::shared_ptr<const DungeonWaveInfo> GetDungeonWaveInfo(const std::string& dungeonId) const;

  void OnFrame() override;

 private:
  static constexpr int MAX_ERROR = 3;

  struct Job {
    std::string dungeonId;
    int errorCount = 0;
  };

  Routine RunJob();
  Routine DownloadHashcodes();
  Routine RefreshHashcodes();
  Routine PreloadAll();

  /// Takes the file of an earlier run; false unless it has the version.
  bool UseLocalFile(const std::string& dungeonId, int hashcode);
  /// False when the text is no wave file.
  bool TakeDownload(const std::string& dungeonId, int hashcode, const std::string& text);
  bool IsCurrent(const std::string& dungeonId, int hashcode) const;
  void Queue(const std::string& dungeonId) { m_jobQueue.push_back({dungeonId}); }

  OrderedMap<std::string, int> m_hashcodes;  // the versions on the content server
  OrderedMap<std::string, std::shared_ptr<const DungeonWaveInfo>> m_cache;
  std::deque<Job> m_jobQueue;
  std::optional<Job> m_ongoingJob;
  RoutineHandle m_jobRoutine;
  RoutineHandle m_routine;                         // refreshes the versions, or preloads
  std::optional<double> m_lastHashcodeUpdateTime;  // in the world's real seconds
};

}  // namespace Viza
