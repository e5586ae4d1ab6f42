#include "core/content/wave_info_cache.h"

#include <algorithm>

#include "core/debug_extension.h"
#include "engine/clock.h"
#include "engine/device/data_files.h"
#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/json.h"
#include "engine/log.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

namespace {

constexpr int kMinRefreshIntervalSeconds = 15;
constexpr int kMaxPreloadAttempts = 10;

WebRequest RequestFor(const std::string& file) {
  const std::string address =
      *GlobalCommon::s3Endpoint + "/waveInfo/wave_info_" + PercentEncode(file) + ".json";
  return WebRequest::Get(address, static_cast<float>(Constants::sendWebRequestTimeout));
}

std::string LocalFileName(const std::string& dungeonId) { return "waveinfo_" + dungeonId; }

}  // namespace

void WaveInfoCache::Preload() { StartRoutine(PreloadAll(), m_routine); }
void WaveInfoCache::UpdateHashcodes() { StartRoutine(RefreshOutdatedDungeons(), m_routine); }

bool WaveInfoCache::CheckDungeon(const std::string& dungeonId) {
  const bool isReady = IsDungeonReady(dungeonId);
  if (!isReady && !IsFetching(dungeonId)) EnqueueDownload(dungeonId);
  return isReady;
}

bool WaveInfoCache::IsFetching(const std::string& dungeonId) const {
  return (m_ongoingJob && m_ongoingJob->dungeonId == dungeonId) ||
         std::ranges::count(m_jobQueue, dungeonId, &Job::dungeonId) > 0;
}

std::shared_ptr<const DungeonWaveInfo> WaveInfoCache::GetDungeonWaveInfo(const std::string& dungeonId) const {
  const auto* known = m_cache.Find(dungeonId);
  return known ? *known : nullptr;
}

void WaveInfoCache::OnFrame() {
  if (m_jobRoutine.IsRunning()) return;
  m_ongoingJob.reset();
  if (m_jobQueue.empty()) return;
  m_ongoingJob = std::move(m_jobQueue.front());
  m_jobQueue.pop_front();
  StartRoutine(RunJob(), m_jobRoutine);
}

bool WaveInfoCache::IsCurrent(const std::string& dungeonId, int hashcode) const {
  const auto known = GetDungeonWaveInfo(dungeonId);
  return known && known->hashcode == hashcode;
}

Routine WaveInfoCache::RunJob() {
  const std::string id = m_ongoingJob->dungeonId;
  const int* listed = m_hashcodes.Find(id);
  const int hashcode = listed ? *listed : 0;
  if (hashcode != 0 && (IsCurrent(id, hashcode) || TryLoadLocalFile(id, hashcode))) {
    DebugExtension::LogDungeon("Use cache [" + id + " (" + std::to_string(hashcode) + ")]");
    co_return;
  }
  const WebCall call = SendWebRequest(RequestFor(id));
  co_await call;
  if (!call.Reply().IsError() && TryStoreDownload(id, hashcode, call.Reply().body)) co_return;
  if (++m_ongoingJob->errorCount < MAX_ERROR) m_jobQueue.push_back(*m_ongoingJob);
}

bool WaveInfoCache::TryLoadLocalFile(const std::string& dungeonId, int hashcode) {
  if (m_cache.Contains(dungeonId)) return false;  // the loaded version is outdated, and so is the file
  const auto text = DataFiles::Read(LocalFileName(dungeonId));
  auto info = text ? DungeonWaveInfo::FromJson(*text) : std::nullopt;
  if (!info) return false;
  m_cache[dungeonId] = std::make_shared<const DungeonWaveInfo>(std::move(*info));
  return IsCurrent(dungeonId, hashcode);
}

bool WaveInfoCache::TryStoreDownload(const std::string& dungeonId, int hashcode, const std::string& text) {
  DebugExtension::LogDungeon("OnDownloaded:" + dungeonId);
  std::string problem;
  auto info = DungeonWaveInfo::FromJson(text, &problem);
  if (!info) {
    LogWarning("[json][failed] s3 wave info: " + dungeonId + ": " + problem);
    return false;
  }
  info->hashcode = hashcode;
  DataFiles::Write(LocalFileName(dungeonId), info->ToJson());
  m_cache[dungeonId] = std::make_shared<const DungeonWaveInfo>(std::move(*info));
  return true;
}

Routine WaveInfoCache::DownloadHashcodes() {
  const Clock& clock = World::Current().GetClock();
  if (m_lastHashcodeUpdateTime && clock.RealTime() - *m_lastHashcodeUpdateTime < kMinRefreshIntervalSeconds)
    co_return;
  const WebCall call = SendWebRequest(RequestFor("hashcodes"));
  co_await call;
  if (call.Reply().IsError()) co_return;
  std::string problem;
  auto hashcodes = ReadJson<OrderedMap<std::string, int>>(call.Reply().body, &problem);
  if (!hashcodes) {
    LogWarning("[json][failed] s3 wave info: hashcodes: " + problem);
    co_return;
  }
  m_hashcodes = std::move(*hashcodes);
  m_lastHashcodeUpdateTime = clock.RealTime();
}

Routine WaveInfoCache::RefreshOutdatedDungeons() {
  co_await DownloadHashcodes();
  for (const auto& [id, hashcode] : m_hashcodes)
    if (!IsCurrent(id, hashcode)) EnqueueDownload(id);
}

Routine WaveInfoCache::PreloadAll() {
  co_await DownloadHashcodes();
  std::vector<std::string> ids;
  const Dungeon& dungeon = TitleData::instance().dungeon();
  for (const auto& record : dungeon.dungeons) ids.push_back(record.id);
  for (const auto& record : dungeon.weeklyDungeons) ids.push_back(record.id);
  for (const auto& record : dungeon.clanDungeons) ids.push_back(record.id);

  for (int failed = 0; failed < kMaxPreloadAttempts;) {
    Log("[wave_info] checkWaveInfo - " + std::to_string(failed));
    std::size_t ready = 0;
    for (const std::string& id : ids) ready += CheckDungeon(id);
    if (ready < ids.size() && ++failed == kMaxPreloadAttempts) break;
    co_await Seconds{1};
    if (ready < ids.size()) continue;
    Log("[wave_info] checkWaveInfo");
    DebugExtension::LogDungeon("WaveInfoCache Preloaded.");
    co_return;
  }
  Log("[wave_info] checkWaveInfo - failed");
}

}  // namespace Viza
