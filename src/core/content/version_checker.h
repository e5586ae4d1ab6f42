#pragma once
#include <compare>
#include <string>
#include <string_view>

#include "core/content/start_check.h"
#include "engine/world.h"

namespace Viza {

/// The message that the game is older than its server. Unless the server runs inside the game, it also says
/// how to get the new version.
std::string GameOutdatedText();

/// Checks whether this version of the game and the server still accept each other. A hard check also suggests
/// an update if there is a newer version.
class VersionChecker : public StartCheck {
 public:
  struct Version {
    int major = 0;
    int minor = 0;
    int point = 0;

    static Version FromText(std::string_view text);
    auto operator<=>(const Version&) const = default;
  };

  explicit VersionChecker(const StartCheckDialogs& dialogs);

  State CurrentState() const { return m_state; }
  void GoToTheStore();

  // Last values received from the server
  static PerWorld<std::string> latestVersion;
  static PerWorld<std::string> minVersion;

 private:
  bool HandleReply(const std::string& text, bool hardCheck) override;

  State m_ownState = State::Failed;
};

/// Requests the revision of the server's functions that belongs to this version of the game.
class RevisionChecker : public StartCheck {
 public:
  explicit RevisionChecker(const StartCheckDialogs& dialogs);

  static State CurrentState() { return s_state; }
  /// 0 if the server hasn't specified a revision.
  static int targetRevision() { return s_revision; }
  static void Reset();

 private:
  bool HandleReply(const std::string& text, bool hardCheck) override;

  static PerWorld<State> s_state;
  static PerWorld<int> s_revision;
};

}  // namespace Viza
