#pragma once
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"

namespace Viza {

struct DungeonWaveInfo;

/// Caches the dungeons' wave files in memory and in the data folder, and updates them from the content
/// server.
class WaveInfoCache : public PersistentSingleton<WaveInfoCache> {
 public:
  /// Loads the waves of all dungeons of the title data in the background.
  void Preload();
  /// Loads the waves that are missing, or that have changed on the content server, in the background.
  void UpdateHashcodes();

  /// Whether the dungeon's waves are loaded.
  bool IsDungeonReady(const std::string& dungeonId) const { return m_cache.Contains(dungeonId); }
  /// Like IsDungeonReady, but also fetches missing waves in the background.
  bool CheckDungeon(const std::string& dungeonId);
  /// Whether the dungeon's waves, or a newer version of them, are being fetched or will be.
  bool IsFetching(const std::string& dungeonId) const;
  /// Null if the waves aren't loaded.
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
  Routine RefreshOutdatedDungeons();
  Routine PreloadAll();

  /// Loads the cached file, unless a version is already in memory. Returns whether the loaded file is up to
  /// date.
  bool TryLoadLocalFile(const std::string& dungeonId, int hashcode);
  /// Stores a downloaded file. Returns false if it is invalid.
  bool TryStoreDownload(const std::string& dungeonId, int hashcode, const std::string& text);
  bool IsCurrent(const std::string& dungeonId, int hashcode) const;
  void EnqueueDownload(const std::string& dungeonId) { m_jobQueue.push_back({dungeonId}); }

  OrderedMap<std::string, int> m_hashcodes;  // the versions on the content server
  OrderedMap<std::string, std::shared_ptr<const DungeonWaveInfo>> m_cache;
  std::deque<Job> m_jobQueue;
  std::optional<Job> m_ongoingJob;
  RoutineHandle m_jobRoutine;
  RoutineHandle m_routine;                         // runs Preload or UpdateHashcodes
  std::optional<double> m_lastHashcodeUpdateTime;  // in seconds of Clock::RealTime
};

}  // namespace Viza
