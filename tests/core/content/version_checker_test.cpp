/*
 * Runs the start checks for the game's version and for the revision of the server's functions
 * against a simulated content server and simulated dialogues. A test sets `status` and `document`,
 * runs a check for some frames and reads `messagesAndLinks`, where dialogue titles and opened
 * links are joined in the order in which they happen. A dialogue counts as open as long as
 * `closeDialog` holds its callback, and calling that callback stands for the player closing it.
 */
#include "core/content/version_checker.h"

#include "engine/component.h"
#include "engine/device/application.h"
#include "engine/device/screen.h"
#include "engine/device/web.h"
#include "fixtures/one_world.h"
#include "online/protocol_version.h"
#include "rules/global_common.h"

namespace Viza {

class VersionCheckerTest : public OneWorld {
 protected:
  using State = StartCheck::State;

  VersionCheckerTest() {
    // The handler reads `status` and `document` when a request arrives, so a test can change them
    // between two checks.
    AddWebHandler(GlobalCommon::s3Endpoint, [this](const WebRequest& request, const WebReplyCallback& reply) {
      requestedPath = request.address.substr(GlobalCommon::s3Endpoint->size());
      ++requests;
      reply(status, document);
    });
    SetDesktop({.openAddress = [this](const std::string& link) {
      messagesAndLinks += " " + link;
      return true;
    }});
  }
  void Run(StartCheck& check, bool hard) {
    // The check is a routine that needs a component to run on and several frames to get its reply.
    host.StartRoutine(check.Check(hard));
    RunFrames(35);
  }
  /// Checks once. Returns what the player sees, and whether the check has passed.
  std::string Check(std::string_view version, bool hard) {
    Application::current->version = version;
    VersionChecker checker(dialogs);
    messagesAndLinks.clear();
    Run(checker, hard);
    if (checker.CurrentState() == State::Checked) messagesAndLinks += "passed";
    EXPECT_EQ(checker.CurrentState() == State::Checking, bool(closeDialog))
        << "the check should only wait while a dialogue is open";
    // `closeDialog` is emptied before the callback runs, so a dialogue opened by the callback
    // would be kept.
    if (closeDialog) std::exchange(closeDialog, nullptr)();
    if (checker.CurrentState() == State::Checked && !messagesAndLinks.ends_with("passed"))
      messagesAndLinks += ", then passed";
    return messagesAndLinks;
  }

  struct Host : Component {};
  Host& host = NewObject("host").Add<Host>();
  int status = 200;
  // The first line is the newest version, the second the oldest one that may still play.
  std::string document = "1.5.0\n1.2.0\nmore";
  std::string requestedPath, messagesAndLinks;
  int requests = 0;
  std::function<void()> closeDialog;
  const StartCheckDialogs dialogs{
      .alert =
          [this](std::string_view title, std::string_view, auto onClosed) {
            messagesAndLinks += title;
            closeDialog = onClosed;
          },
      .showOfflineMessage =
          [this](auto onClosed) {
            messagesAndLinks += "offline";
            closeDialog = onClosed;
          },
      .ask =
          [this](std::string_view title, std::string_view text, auto, auto onNo) {
            // A question mark in the text marks an update that the player may decline, so "New
            // Update?" differs from the forced "New Update".
            messagesAndLinks += std::string(title) + (text.find('?') == text.npos ? "" : "?");
            closeDialog = onNo;
          },
  };
};

TEST_F(VersionCheckerTest, ComparesVersionsByTheirNumbers) {
  using Version = VersionChecker::Version;
  EXPECT_EQ(Version::FromText("1.4"), (Version{1, 4, 0}));
  // Unreadable or missing parts count as 0, and a carriage return at the end is ignored.
  EXPECT_EQ(Version::FromText("1.x.2\r"), (Version{1, 0, 2}));
  EXPECT_LT(Version::FromText("1.9.9"), Version::FromText("1.10.0"));
}

TEST_F(VersionCheckerTest, AnnouncesNewVersions) {
  EXPECT_EQ(Check("1.5", true), "passed");
  EXPECT_EQ(requestedPath, "/version/version_info");
  // 1.3.0 lies between the limit 1.2.0 and the newest version 1.5.0, so a hard check asks about
  // the update and a soft one doesn't. 1.1.9 is below the limit, so both lead to the store.
  EXPECT_EQ(Check("1.3.0", false), "passed");
  EXPECT_EQ(Check("1.3.0", true), "New Update?, then passed");
  EXPECT_EQ(Check("1.1.9", true), "New Update market://details?id=example.towerquorin");
  EXPECT_EQ(Check("1.1.9", false), "New Update market://details?id=example.towerquorin");
}

TEST_F(VersionCheckerTest, ReportsAnOutdatedServerOrClient) {
  const std::string update = "New Update market://details?id=example.towerquorin";
  document = "9999.0.0\n9999.0.0\n";  // as sent by old servers, which don't add their protocol version
  EXPECT_EQ(Check("1.3.0", true), "Server Out of Date");
  // The side with the lower protocol version is the outdated one: at -1 it is the server, at +1
  // this client.
  document = MakeVersionConflictReply(kProtocolVersion - 1);
  EXPECT_EQ(Check("1.3.0", false), "Server Out of Date");
  document = MakeVersionConflictReply(kProtocolVersion + 1);
  EXPECT_EQ(Check("1.3.0", true), update);
}

TEST_F(VersionCheckerTest, RetriesWithoutAValidReply) {
  // The first reply has a good text but not the status 200, and the last one lacks the second
  // line.
  for (const auto& [broken, text] : {std::pair{0, "1.0\n1.0"}, std::pair{404, ""}, std::pair{200, "1.0"}}) {
    status = broken;
    document = text;
    EXPECT_EQ(Check("1.0", false), "passed");
    VersionChecker checker(dialogs);
    requests = 0;
    messagesAndLinks.clear();
    // Six failures stay silent and the seventh shows the dialogue, so nine runs of the same
    // checker make 7 requests.
    for (int i = 0; i < 6; ++i) Run(checker, true);
    EXPECT_EQ(messagesAndLinks, "");
    EXPECT_EQ(checker.CurrentState(), State::Failed);
    for (int i = 0; i < 3; ++i) Run(checker, true);
    EXPECT_EQ(messagesAndLinks, "offline");
    EXPECT_EQ(requests, 7);  // no request while the dialogue is open
    std::exchange(closeDialog, nullptr)();
    Run(checker, true);
    EXPECT_EQ(requests, 8);
  }
}

TEST_F(VersionCheckerTest, LoadsTheRevisionOfTheServersFunctions) {
  // State and revision belong to the class, so they can be read before a checker exists.
  EXPECT_EQ(RevisionChecker::CurrentState(), State::Failed);
  document = " 42\n";
  Application::current->version = "1.4.2";
  RevisionChecker checker(dialogs);
  Run(checker, true);
  EXPECT_EQ(requestedPath, "/revision/revision_1.4.2");
  EXPECT_EQ(RevisionChecker::CurrentState(), State::Checked);
  EXPECT_EQ(RevisionChecker::targetRevision(), 42);
  RevisionChecker::Reset();
  EXPECT_EQ(RevisionChecker::targetRevision(), 0);
  // A reply without a number isn't a failure here, unlike in the version check: the revision just
  // stays 0.
  document = "none";
  Run(checker, true);
  EXPECT_EQ(RevisionChecker::CurrentState(), State::Checked);
  EXPECT_EQ(RevisionChecker::targetRevision(), 0);
}

}  // namespace Viza
