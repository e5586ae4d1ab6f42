#pragma once
#include "core/popups/popup.h"
#include "core/scenes/spotlight.h"
#include "engine/device/web.h"
#include "engine/json.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "records/player_keys.h"
#include "rules/global_common.h"
#include "rules/time_helper.h"
#include "services/embedded_services.h"
#include "worlds/edited_content.h"
#include "worlds/no_errors.h"
#include "worlds/one_world.h"
#include "worlds/skip_tutorial.h"

namespace Viza {

/// The whole game with its own server, from the first frame on.
class WholeGameStart : public OneWorld {
 protected:
  WholeGameStart() {
    AnswerWebRequests(GlobalCommon::s3Endpoint, [](const WebRequest& request, const WebReplier& reply) {
      if (request.address.ends_with("/version_info")) return reply(200, "1.0.0\n1.0.0");
      reply(request.address.find("/revision/") == std::string::npos ? 404 : 200, "0");
    });
    services.Connect(world);
    world.GetStage().LoadScene("HomeScene");
  }
  void Wait(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) {
      services.Step(m_now += 20, world.GetClock().UnixSeconds());
      Frames();
      if (!meetsQuori) SkipTutorial();
    }
  }
  EmbeddedServices services{{.content = ContentOfThen(), .seed = 1, .log = NoErrors()}};
  bool meetsQuori = false;  // whether the game shows its tutorial and guidance

 private:
  std::int64_t m_now = 1'000;
};

/// A new player in the lobby, signed in to their own server. No attendance reward is available.
class InTheLobby : public WholeGameStart {
 protected:
  InTheLobby() {
    Wait(8);
    TakeDailyRewards(365);
  }
  /// Returns the class of the popup in front; empty if there is none.
  static std::string_view Front() {
    const Popup* popup = Spotlight::sceneCommand()->GetCurrentPopup();
    return popup ? ClassName(typeid(*popup)) : "";
  }
  /// Returns the object at this path below the canvas of the open scene.
  SceneObject& Find(std::string_view path) {
    SceneObject* found = world.GetStage().ActiveScene().Find("Canvas")->Find(path);
    EXPECT_TRUE(found) << path;
    return *found;
  }
  template <class T>
  static std::vector<T*> AllIn(const SceneObject& shown) {
    std::vector<T*> found;
    shown.GetAllBelow(found);
    return found;
  }
  /// Changes one of the player's records on the server, without the game reading it.
  template <class T>
  void ChangeUnseen(std::string_view key, const T& record) {
    JsonObject parameters;
    parameters.Add("key", std::string(key));
    parameters.Add("value", WriteJson(record));
    PlayFabCommunicator::ExecuteCloudScript({"testWrite"}, std::move(parameters), {}, {});
    Wait(0.2f);
  }
  /// Changes one of the player's records on the server, and lets the game read it.
  template <class T>
  void Change(std::string_view key, const T& record) {
    ChangeUnseen(key, record);
    Reread();
  }
  void Reread() {
    AuthManager::instance().RefreshPlayerData();
    Wait(0.2f);
  }
  void Grant(RewardType type, int amount) {
    PlayFabCommunicator::ExecuteCloudScript(
        {"testGrant"}, std::get<JsonObject>(ToJson(MailReward{.type = type, .amount = amount})), {}, {});
    Wait(0.2f);
    Reread();
  }

  /// Makes the next attendance reward available in this many days, or now if 0. Closes the attendance
  /// calendar.
  void TakeDailyRewards(int days) {
    PlayerAttendance record = player.attendance;
    record.nextRefreshTimestamp = days == 0 ? 0 : TimeHelper::NowTimestamp() + days * 86'400;
    Change(PlayerDataKey::attendance, record);
    if (Front() == "AttendancePopup") Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(0.3f);
  }

  PlayerData& player = PlayerData::instance();
};

}  // namespace Viza
