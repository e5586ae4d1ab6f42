#pragma once
#include <cstdio>
#include <memory>
#include <string_view>

#include "engine/json_value.h"

namespace Viza {

/// Writes the data that would otherwise be sent to external services: one JSON object per line in "kits.log"
/// of the data folder. The file of an earlier run is overwritten.
class PlatformLog {
 public:
  static PlatformLog& Instance();  // the current World's instance
  PlatformLog();
  void Write(std::string_view service, JsonObject entry);

 private:
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> m_file;
};

}  // namespace Viza
