#pragma once
#include <memory>

#include "core/content/version_checker.h"
#include "engine/component_type.h"
#include "online/loading_states.h"

namespace Viza {

/// Checks regularly whether the versions of the game and the server still match, and shows an alert if they
/// don't.
class MainServerChecker : public Component {
 public:
  void Check();

  void OnStarted() override;
  void OnFrame() override;

 private:
  static constexpr float versionCheckIntervalSec = 60;
  std::unique_ptr<VersionChecker> versionChecker;
  double nextCheckTime = 0;
  COMPONENT(MainServerChecker, Component)
};

}  // namespace Viza
