/*
 * Reads and replaces files as a whole. WriteWholeFile() fills a temporary file and renames it over
 * the target, so that readers find either the old or the new content. RenameDamagedFile() moves a
 * file aside, and its result tells the caller whether the path may be written to.
 */
#include "engine/device/whole_file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <fstream>

#include "engine/log.h"

namespace Engine {
namespace {

bool WriteAndSync(int file, std::string_view content) {
  while (!content.empty()) {
    // A call may write only a part, such as 4096 of 10000 bytes; the loop then goes on with the
    // other 5904.
    const ssize_t written = ::write(file, content.data(), content.size());
    if (written < 0 && errno == EINTR) continue;
    if (written <= 0) return false;
    content.remove_prefix(static_cast<std::size_t>(written));
  }
  // Without this, a power failure after the file is renamed could leave it empty.
  return ::fsync(file) == 0;
}

}  // namespace

std::optional<std::string> ReadWholeFile(const std::filesystem::path& path) {
  std::error_code error;
  if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
  // Opened at its end, so that tellg() gives the size.
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return std::nullopt;
  std::string content(static_cast<std::size_t>(file.tellg()), '\0');
  file.seekg(0);
  if (!file.read(content.data(), static_cast<std::streamsize>(content.size()))) return std::nullopt;
  return content;
}

bool IsUnreadable(const std::filesystem::path& path) {
  // A missing file gives ENOENT instead and doesn't count as unreadable, so it can still be
  // created.
  return ::euidaccess(path.c_str(), R_OK) != 0 && errno == EACCES;
}

bool WriteWholeFile(const std::filesystem::path& path, std::string_view content) {
  // Renaming needs no permission for the target file itself, so without this check a file that
  // could never be loaded would be replaced.
  if (IsUnreadable(path)) {
    LogWarning("Can't write " + path.string() + ": no permission to read the existing file");
    return false;
  }
  std::error_code ignored;  // not checked, because open() fails if the folder is missing
  std::filesystem::create_directories(path.parent_path(), ignored);
  const std::filesystem::path temporaryPath = path.string() + ".new";
  std::filesystem::remove(temporaryPath, ignored);  // left by a program that was killed
  // O_EXCL makes this fail if the temporary file still exists, instead of writing into it. Only
  // the owner can read and write the new file.
  const int file = ::open(temporaryPath.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, S_IRUSR | S_IWUSR);
  bool isWritten = file >= 0 && WriteAndSync(file, content);
  // Kept now, because close() may change errno.
  int problem = errno;
  if (file >= 0) ::close(file);
  if (isWritten && std::rename(temporaryPath.c_str(), path.c_str()) != 0) {
    isWritten = false;
    problem = errno;
  }
  if (isWritten) return true;
  LogWarning("Can't write " + path.string() + ": " + std::strerror(problem));
  std::filesystem::remove(temporaryPath, ignored);
  return false;
}

bool RenameDamagedFile(const std::filesystem::path& path, const std::string& problem) {
  if (IsUnreadable(path)) {
    LogError("No permission to read " + path.string() + ". Nothing will be saved there.");
    return false;
  }
  std::error_code error;
  // Without a file there is nothing to lose, so the caller may create one.
  if (!std::filesystem::exists(path, error) && !error) return true;
  std::filesystem::path newPath;
  // Takes the first free number, so earlier damaged files are kept: if ".damaged-1" exists, the
  // name ends in ".damaged-2".
  for (int number = 1; newPath.empty() || std::filesystem::exists(newPath, error); ++number)
    newPath = path.string() + ".damaged-" + std::to_string(number);
  std::filesystem::rename(path, newPath, error);
  const std::string damage = path.string() + " is damaged (" + problem + ")";
  if (error) {
    LogError(damage + " and can't be renamed: " + error.message() + ". Nothing will be saved there.");
  } else {
    LogError(damage + ". It was renamed to " + newPath.filename().string() +
             ", and a new file will be created.");
  }
  return !error;
}

}  // namespace Engine
