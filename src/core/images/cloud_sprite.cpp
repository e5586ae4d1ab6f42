#include "core/images/cloud_sprite.h"

#include <bit>
#include <cstring>
#include <span>

#include "core/app_service.h"
#include "core/platform/tracking_manager.h"
#include "engine/clock.h"
#include "engine/device/data_files.h"
#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/log.h"
#include "engine/read_number.h"
#include "engine/string_utils.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"

namespace Viza {

static_assert(std::endian::native == std::endian::little,
              "the files store the revision in little-endian order");
static constexpr std::size_t s_intSize = sizeof(std::int32_t);

static std::string AddressOf(const std::string& key) {
  return *GlobalCommon::s3Endpoint + "/images/" + PercentEncode(key) + ".png";
}

static WebCall Get(const std::string& address) {
  return SendWebRequest(WebRequest::Get(address, Constants::sendWebRequestTimeout));
}

/// Whether the picture with this key can be stored in a file of the same name. Some keys are reserved for
/// other data, or aren't allowed as file names. The server may send any key.
static bool CanStoreFile(std::string_view key) {
  return key != "cache" && !key.starts_with("waveinfo_") && DataFiles::IsAllowedName(key);
}

static Sprite ReadPicture(std::string_view png, std::string_view origin) {
  return Sprite::FromPng({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()}, origin);
}

static void Track(std::string_view className, std::string_view function, std::string_view flow) {
  AppService::Tracking().Event(
      "CloudSprite",
      {{"class", std::string(className)}, {"function", std::string(function)}, {"flow", std::string(flow)}});
}

static void SaveToFile(const std::string& key, std::string_view png, std::int32_t revision) {
  Track("CloudSprite.static", "SaveToFile", "START");
  std::string content(s_intSize, '\0');
  std::memcpy(content.data(), &revision, s_intSize);
  if (CanStoreFile(key) && DataFiles::Write(key, content.append(png))) Log("Saved to " + key);
  Track("CloudSprite.static", "SaveToFile", "END");
}

static void RemoveFile(const std::string& key) {
  if (!CanStoreFile(key)) return;
  DataFiles::Remove(key);
  Log("Removed " + key);
}

std::shared_ptr<CloudSprite> CloudSprite::LoadFromFile(const std::string& key) {
  const auto content = CanStoreFile(key) ? DataFiles::Read(key) : std::nullopt;
  if (!content || content->size() < s_intSize) return nullptr;
  auto loaded = std::make_shared<CloudSprite>(key);
  std::memcpy(&loaded->m_revision, content->data(), s_intSize);
  loaded->m_picture = ReadPicture(std::string_view(*content).substr(s_intSize), key);
  if (!loaded->m_picture) return nullptr;
  Log("Load from File. (" + key + ", " + std::to_string(loaded->m_revision) + ")");
  return loaded;
}

Routine CloudSprite::GetRevision() {
  const WebCall call = Get(AddressOf(m_key) + ".revision");
  co_await call;
  if (call.Reply().IsError()) {
    m_serverRevision = 0;
  } else {
    m_serverRevision = ReadNumber<std::int32_t>(Trim(call.Reply().body)).value_or(m_revision);
  }
  Log("GetRevision:" + std::to_string(m_serverRevision));
}

Routine CloudSprite::Download() {
  Track("CloudSprite", "Download", "START");
  const std::string address = AddressOf(m_key);
  const WebCall call = Get(address);
  co_await call;
  const WebReply& reply = call.Reply();
  if (reply.status == 403) {
    m_error = Error::AccessDenied;
    RemoveFile(m_key);
    m_picture = {};
    co_return;
  }
  const Sprite picture = reply.IsError() ? Sprite() : ReadPicture(reply.body, address);
  if (picture) {
    Log("Get from " + address);
    m_revision = m_serverRevision;  // only set after a success, so that the next check retries a failure
    SaveToFile(m_key, reply.body, m_revision);
    m_picture = picture;
  }
  m_error = picture ? Error::None : Error::NetworkError;
  Track("CloudSprite", "Download", "END");
}

Routine CloudSprite::GetRevisionAndDownload() {
  co_await GetRevision();
  co_await Download();
}

Routine CloudSprite::CheckRevision() {
  const Clock& clock = World::Current().GetClock();
  if (m_lastCheckTime && clock.RealTime() - *m_lastCheckTime < diff) co_return;
  co_await GetRevision();
  if (m_serverRevision != m_revision) co_await Download();
  m_lastCheckTime = clock.RealTime();
}

}  // namespace Viza
