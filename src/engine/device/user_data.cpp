/*
 * Takes the user's data folder from XDG_DATA_HOME, else from HOME, else from the password
 * database, else the working directory; empty variables count as unset.
 */
#include "engine/device/user_data.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

namespace Engine {

std::filesystem::path UserDataFolder() {
  if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return data;
  const char* home = std::getenv("HOME");
  const passwd* user = home && *home ? nullptr : getpwuid(getuid());
  if (user) home = user->pw_dir;
  return std::filesystem::path(home && *home ? home : ".") / ".local/share";
}

}  // namespace Engine
