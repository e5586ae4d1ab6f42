/*
 * Stores small named files either in the world's data folder or, when the settings name no folder,
 * in a map that belongs to the world. The functions that take a name pass it to IsAllowedName()
 * before anything else, because the name is then joined to the folder's path. A separate search
 * for unreadable files runs once and keeps its result.
 */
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
// The transparent comparison std::less<> lets find() take a string_view without building a
// std::string first.
const PerWorld<Files> s_filesInMemory;

const std::filesystem::path& DataFolder() { return World::Current().Settings().dataFolder; }

std::string FindUnreadablePath() {
  if (DataFolder().empty() || IsUnreadable(DataFolder())) return DataFolder().string();
  std::error_code ignored;
  // With an error code, a folder that can't be opened gives an empty loop instead of an exception.
  for (const auto& file : std::filesystem::directory_iterator(DataFolder(), ignored))
    if (IsUnreadable(file.path())) return file.path().string();
  return {};
}
// The search runs when this object is created. Storing the result lets UnreadablePath() return a
// reference without searching again.
struct UnreadableFile {
  std::string path = FindUnreadablePath();
};
const PerWorld<UnreadableFile> s_unreadableFile;

}  // namespace

const std::string& UnreadablePath() { return s_unreadableFile->path; }

bool IsAllowedName(std::string_view name) {
  constexpr std::array<std::string_view, 3> kReservedPrefixes = {"preferences.json", "protected.json",
                                                                 "kits.log"};
  // Where char is signed, the bytes of non-ASCII letters are negative and would count as control
  // characters without the cast.
  const auto isForbidden = [](char c) {
    const auto code = static_cast<unsigned char>(c);
    return code < 0x20 || code == 0x7F || c == '/' || c == '\\';
  };
  // Two dots are refused anywhere, so "a..b" fails as well as "../a". Own files are compared by
  // prefix, which also covers names derived from them, such as "kits.log.1".
  return !name.empty() && name.size() <= 200 && name != "." && name.find("..") == std::string_view::npos &&
         std::ranges::none_of(name, isForbidden) && !name.ends_with(".new") &&
         std::ranges::none_of(kReservedPrefixes, [&](std::string_view own) { return name.starts_with(own); });
}

std::optional<std::string> Read(std::string_view name) {
  if (!IsAllowedName(name)) return std::nullopt;
  if (!DataFolder().empty()) return ReadWholeFile(DataFolder() / name);
  const auto found = s_filesInMemory->find(name);
  return found == s_filesInMemory->end() ? std::nullopt : std::optional(found->second);
}

bool Write(std::string_view name, std::string_view content) {
  if (!IsAllowedName(name)) return false;
  if (!DataFolder().empty()) return WriteWholeFile(DataFolder() / name, content);
  s_filesInMemory->insert_or_assign(std::string(name), std::string(content));
  return true;
}

void RenameDamaged(std::string_view name, const std::string& problem) {
  if (IsAllowedName(name) && !DataFolder().empty()) RenameDamagedFile(DataFolder() / name, problem);
}

void Remove(std::string_view name) {
  if (!IsAllowedName(name)) return;
  std::error_code ignored;
  if (!DataFolder().empty())
    std::filesystem::remove(DataFolder() / name, ignored);
  else if (const auto found = s_filesInMemory->find(name); found != s_filesInMemory->end())
    s_filesInMemory->erase(found);
}

}  // namespace Engine::DataFiles
