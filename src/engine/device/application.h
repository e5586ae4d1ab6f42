#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/world.h"

namespace Engine {

/// Describes the program and the machine it runs on. Each world has its own copy, which can be changed.
struct Application {
  static const PerWorld<Application> current;

  std::string version;
  std::string identifier = "example.towerquorin";
  std::string deviceModel;
  std::string operatingSystem;
  /// Signs the player in without a password, so it must never be logged. It is saved in the data folder and
  /// stays the same if the folder is moved.
  std::string deviceId;

  Application();
};

/// Returns the argument after the first one that equals the key, or nullopt if there is none.
std::optional<std::string> ArgumentAfter(std::string_view key, const std::vector<std::string>& arguments);
/// Searches the arguments of the current world.
std::optional<std::string> ArgumentAfter(std::string_view key);

}  // namespace Engine
