#pragma once
#include <memory>

#include "core/content/version_checker.h"
#include "engine/component_type.h"
#include "online/loading_states.h"

namespace Viza {

/// Asks from time to time whether this version of the game may still play. A player whose version is too old
/// is sent to the store.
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
