#include "engine/device/application.h"

#include <sys/utsname.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/device/crypto.h"
#include "engine/device/data_files.h"
#include "engine/device/encoding.h"
#include "engine/device/protected_storage.h"

namespace Engine {
namespace {

std::string ReadFirstLine(const char* path) {
  std::string line;
  std::getline(std::ifstream(path), line);
  return line;
}

/// Returns an ID that distinguishes this machine from others. Some systems have none, so the game creates and
/// saves one.
std::string LoadOrCreateMachineId() {
  static constexpr std::string_view kMachineIdFile = "machine-id";
  std::string id = ReadFirstLine("/etc/machine-id");
  if (id.empty()) id = DataFiles::Read(kMachineIdFile).value_or("");
  if (id.empty()) DataFiles::Write(kMachineIdFile, id = ToHex(Crypto::RandomBytes(16)));
  return id;
}

/// Derives the device ID from the machine's ID, the program's identifier and the path of the data folder. So
/// the device usually keeps its ID even if the program can't save it. The result is a hash, because the
/// machine's own ID must stay secret.
std::string DeriveDeviceId(const std::string& identifier) {
  const std::string machine = LoadOrCreateMachineId();
  const std::filesystem::path& folder = World::Current().Settings().dataFolder;
  const std::string dataPath =
      folder.empty() ? "" : std::filesystem::absolute(folder).lexically_normal().string();
  return ToHex(Crypto::Sha512(machine + '\n' + identifier + '\n' + dataPath).substr(0, 16));
}

std::string LoadOrCreateDeviceId(const std::string& identifier) {
  static constexpr std::string_view kKey = "DeviceId";
  std::string id = ProtectedStorage::Get(kKey);
  if (id.empty()) ProtectedStorage::Set(kKey, id = DeriveDeviceId(identifier));
  return id;
}

}  // namespace

const PerWorld<Application> Application::current;

Application::Application() : version(VERSION), deviceId(LoadOrCreateDeviceId(identifier)) {
  utsname system{};
  uname(&system);
  operatingSystem = std::string(system.sysname) + " " + system.release;
  deviceModel = ReadFirstLine("/sys/class/dmi/id/product_name");
  if (deviceModel.empty()) deviceModel = system.machine;
}

std::optional<std::string> ArgumentAfter(std::string_view key, const std::vector<std::string>& arguments) {
  const auto found = std::ranges::find(arguments, key);
  if (found == arguments.end() || found + 1 == arguments.end()) return std::nullopt;
  return *(found + 1);
}
std::optional<std::string> ArgumentAfter(std::string_view key) {
  return ArgumentAfter(key, World::Current().Settings().arguments);
}

}  // namespace Engine
