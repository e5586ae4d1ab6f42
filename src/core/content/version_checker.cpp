#include "core/content/version_checker.h"

#include <array>

#include "engine/device/application.h"
#include "engine/device/screen.h"
#include "engine/log.h"
#include "online/protocol_version.h"
#include "rules/global_common.h"
#include "texts/session.h"

namespace Viza {

PerWorld<std::string> VersionChecker::latestVersion;
PerWorld<std::string> VersionChecker::minVersion;
PerWorld<StartCheck::State> RevisionChecker::s_state = StartCheck::State::Failed;
PerWorld<int> RevisionChecker::s_revision = 0;

std::string GameOutdatedText() {
  const std::string text(Texts::versionCheckFailDesc());
  return GlobalCommon::hasEmbeddedServer ? text : text + "\n\n" + std::string(Texts::updateFromHostText());
}

VersionChecker::Version VersionChecker::Version::FromText(std::string_view text) {
  std::array<int, 3> parts{};
  for (int& part : parts) {
    const std::size_t dot = text.find('.');
    part = ToNumber(text.substr(0, dot));
    text.remove_prefix(dot == std::string_view::npos ? text.size() : dot + 1);
  }
  return {parts[0], parts[1], parts[2]};
}

VersionChecker::VersionChecker(const StartCheckDialogs& dialogs)
    : StartCheck(m_ownState, dialogs, *GlobalCommon::s3Endpoint + "/version/version_info") {}

void VersionChecker::GoToTheStore() {
  m_state = State::Failed;
  const std::string link = "market://details?id=" + Application::current->identifier;
  Log(link);
  OpenAddress(link);
}

bool VersionChecker::HandleReply(const std::string& text, bool hardCheck) {
  const std::size_t first = text.find('\n');
  if (first == std::string::npos) return false;
  latestVersion = text.substr(0, first);
  minVersion = text.substr(first + 1, text.find('\n', first + 1) - first - 1);
  const Version version = Version::FromText(Application::current->version);
  const std::optional<std::int32_t> serverProtocolVersion = ReadVersionConflictReply(text);
  if (serverProtocolVersion && *serverProtocolVersion < kProtocolVersion) {
    m_dialogs.alert(Texts::serverOutdatedTitle(), Texts::serverOutdatedText(),
                    [this] { m_state = State::Failed; });
  } else if (version < Version::FromText(*minVersion)) {
    m_dialogs.alert(Texts::versionCheckFail(), GameOutdatedText(), [this] { GoToTheStore(); });
  } else if (hardCheck && version < Version::FromText(*latestVersion)) {
    m_dialogs.ask(
        Texts::versionCheckSuggest(), Texts::versionCheckSuggestDesc(), [this] { GoToTheStore(); },
        [this] { GoToNext(); });
  } else {
    GoToNext();
  }
  return true;
}

RevisionChecker::RevisionChecker(const StartCheckDialogs& dialogs)
    : StartCheck(s_state, dialogs,
                 *GlobalCommon::s3Endpoint + "/revision/revision_" + Application::current->version) {}

void RevisionChecker::Reset() {
  s_state = State::None;
  s_revision = 0;
}

bool RevisionChecker::HandleReply(const std::string& text, bool) {
  s_revision = ToNumber(text);
  GoToNext();
  return true;
}

}  // namespace Viza
