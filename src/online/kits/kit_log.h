#pragma once
#include <cstdio>
#include <memory>
#include <string_view>

#include "engine/json_value.h"

namespace Viza {

/// What the stand-ins of analytics and crash reports would have sent away: one JSON object a line in
/// "kits.log" of the data folder. It begins anew with each start of the program.
class KitLog {
 public:
  static KitLog& Instance();  // of the current world
  KitLog();
  void Write(std::string_view kit, JsonObject entry);

 private:
  std::unique_ptr<std::FILE, int (*)(std::FILE*)> m_file;
};

}  // namespace Viza
