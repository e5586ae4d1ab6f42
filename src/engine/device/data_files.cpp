#include "engine/device/data_files.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <map>

#include "engine/device/whole_file.h"
#include "engine/world.h"

namespace Engine::DataFiles {
namespace {

using Files = std::map<std::string, std::string, std::less<>>;
const PerWorld<Files> s_inMemory;

const std::filesystem::path& Folder() { return World::Current().Settings().dataFolder; }

std::string FindLocked() {
  if (Folder().empty() || IsUnreadable(Folder())) return Folder().string();
  std::error_code isMissing;
  for (const auto& file : std::filesystem::directory_iterator(Folder(), isMissing))
    if (IsUnreadable(file.path())) return file.path().string();
  return {};
}
struct LockedFile {
  std::string path = FindLocked();
};
const PerWorld<LockedFile> s_locked;

}  // namespace

const std::string& UnreadablePath() { return s_locked->path; }

bool IsAllowed(std::string_view name) {
  constexpr std::array<std::string_view, 3> kOwn = {"preferences.json", "protected.json", "kits.log"};
  const auto isForbidden = [](char c) {
    const auto code = static_cast<unsigned char>(c);
    return code < 0x20 || code == 0x7F || c == '/' || c == '\\';
  };
  return !name.empty() && name.size() <= 200 && name != "." && name.find("..") == std::string_view::npos &&
         std::ranges::none_of(name, isForbidden) && !name.ends_with(".new") &&
         std::ranges::none_of(kOwn, [&](std::string_view own) { return name.starts_with(own); });
}

std::optional<std::string> Read(std::string_view name) {
  if (!IsAllowed(name)) return std::nullopt;
  if (!Folder().empty()) return ReadWholeFile(Folder() / name);
  const auto found = s_inMemory->find(name);
  return found == s_inMemory->end() ? std::nullopt : std::optional(found->second);
}

bool Write(std::string_view name, std::string_view content) {
  if (!IsAllowed(name)) return false;
  if (!Folder().empty()) return WriteWholeFile(Folder() / name, content);
  s_inMemory->insert_or_assign(std::string(name), std::string(content));
  return true;
}

void SetAside(std::string_view name, const std::string& problem) {
  if (IsAllowed(name) && !Folder().empty()) RenameDamagedFile(Folder() / name, problem);
}

void Remove(std::string_view name) {
  if (!IsAllowed(name)) return;
  std::error_code ignored;
  if (!Folder().empty())
    std::filesystem::remove(Folder() / name, ignored);
  else if (const auto found = s_inMemory->find(name); found != s_inMemory->end())
    s_inMemory->erase(found);
}

}  // namespace Engine::DataFiles
