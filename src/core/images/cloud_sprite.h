#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/routine.h"

namespace Viza {

/// A picture from the content server, with a copy on this device. The server has a revision number for each
/// picture, so that only changed ones are downloaded again.
class CloudSprite {
 public:
  enum class Error { None, AccessDenied, NetworkError };
  static constexpr int diff = 600;  // minimum time between two checks of the revision, in seconds

  explicit CloudSprite(std::string key) : m_key(std::move(key)) {}
  /// Loads the copy on this device. Returns null if there is none or it is damaged.
  static std::shared_ptr<CloudSprite> LoadFromFile(const std::string& key);

  const std::string& Key() const { return m_key; }
  const Sprite& Picture() const { return m_picture; }  // empty if it isn't loaded
  std::int32_t Revision() const { return m_revision; }
  Error LastError() const { return m_error; }  // error of the latest download
  /// Whether the picture is being checked or downloaded.
  bool IsBusy() const { return m_routine.IsRunning(); }

 private:
  friend class CloudSpriteCache;
  Routine GetRevision();
  Routine Download();
  Routine GetRevisionAndDownload();
  Routine CheckRevision();

  std::string m_key;
  Sprite m_picture;
  std::int32_t m_revision = 0, m_serverRevision = 0;
  Error m_error = Error::None;
  std::optional<double> m_lastCheckTime;  // time of the last check, by Clock::RealTime
  RoutineHandle m_routine;                // the check or download, run by CloudSpriteCache
};

}  // namespace Viza
