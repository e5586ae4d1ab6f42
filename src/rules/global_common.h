#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/event.h"
#include "engine/world.h"

namespace Viza {

/// The start-up configuration: where the services are, and the switches of developers and tools.
struct GlobalCommon {
  static PerWorld<bool> production;
  static PerWorld<bool> beta;
  static PerWorld<bool> simulation;     // bots play against each other, offline
  static PerWorld<bool> answersItself;  // the services live in the game: no other person can come

  /// Where the services are unless somebody says otherwise.
  static constexpr std::string_view LocalServices = "http://localhost:8420";
  static void SetServices(const std::string& address);

  // Addresses without a slash at the end
  static PerWorld<std::string> pelkServerEndpoint;  // the play service: bots' decks, reports, the remote bot
  static PerWorld<std::string> pelkServiceId;
  static PerWorld<std::string> roomServerEndpoint;  // rooms, leaderboards, clans
  static PerWorld<std::string> s3Endpoint;          // content files
  static PerWorld<std::string> webEndpoint;         // pages for the player's browser

  static PerWorld<bool> DeveloperMode;  // shows what only developers need, outside production
  static PerWorld<Event<bool>> EnableDeveloperMode;
  static PerWorld<bool> MinimizeGameUI;   // test battles show little but the boards
  static PerWorld<bool> dungeonLevelEnv;  // the dungeon test: names show their raw ids

  static constexpr std::string_view discordURL = "";         // where players meet, once there is such a place
  static constexpr std::string_view AppleID = "0000000000";  // the game's number in a store

  /// The log's first lines: which program this is.
  static void Init();

  static void SetDeveloperMode(bool isOn);
  static void SetSimulation() { simulation = true; }
  static void SetDungeonLevelEnv(bool enable) { dungeonLevelEnv = enable; }

  static void SetMinimizeGameUI(bool enable) { MinimizeGameUI = enable; }

  /// The pictures of the loading screens.
  struct Theme {
    static constexpr std::string_view Loading = "loading_theme";
    static constexpr std::string_view LoadingTower = "loadingTower_theme";
    static constexpr std::string_view Title = "title_theme";
    static constexpr std::string_view TitleLogo = "titleLogo_theme";
    static constexpr std::array Preloadings{Loading, LoadingTower};
  };
};

}  // namespace Viza
