#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/draw/sprite.h"
#include "engine/routine.h"

namespace Viza {

/// A picture of the content server, known by its key, with a copy on this device. Beside each picture there
/// lies its revision, so that only a changed one is downloaded again.
class CloudSprite {
 public:
  enum class Error { None, AccessDenied, NetworkError };
  static constexpr int diff = 600;  // seconds between two looks at the revision

  explicit CloudSprite(std::string key) : m_key(std::move(key)) {}
  /// The copy on this device; null when there is none that can be shown.
  static std::shared_ptr<CloudSprite> LoadFromFile(const std::string& key);

  const std::string& Key() const { return m_key; }
  const Sprite& Picture() const { return m_picture; }   // empty until it is there
  std::int32_t Revision() const { return m_revision; }  // of the picture
  Error LastError() const { return m_error; }           // of the latest download
  /// It is being checked or downloaded: wait with showing it.
  bool IsBusy() const { return m_routine.IsRunning(); }

 private:
  friend class CloudSpriteCache;
  Routine GetRevision();
  Routine Download();
  Routine GetAndDownload();
  Routine CheckRevision();

  std::string m_key;
  Sprite m_picture;
  std::int32_t m_revision = 0, m_servedRevision = 0;
  Error m_error = Error::None;
  std::optional<double> m_lastChecked;  // in the world's real seconds
  RoutineHandle m_routine;              // hosted by the cache
};

}  // namespace Viza
