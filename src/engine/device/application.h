#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/world.h"

namespace Engine {

/// What the program is, and the machine it runs on. Each world has its own copy, which may be changed.
struct Application {
  static const PerWorld<Application> current;

  std::string version = "1.0.0";
  std::string identifier = "example.towerquorin";
  std::string deviceModel;
  std::string systemText;
  /// Kept in the data folder, wherever that goes: the folder is the player. It opens his account, so it never
  /// goes into a log.
  std::string deviceId;

  Application();
};

/// The value after the first argument that equals the key; absent when the key is the last.
std::optional<std::string> ArgumentAfter(std::string_view key, const std::vector<std::string>& arguments);
/// The same among the arguments of the current world.
std::optional<std::string> ArgumentAfter(std::string_view key);

}  // namespace Engine
