#pragma once
#include <array>
#include <string>
#include <string_view>

#include "engine/event.h"
#include "engine/world.h"

namespace Viza {

/// Server addresses and other global settings.
struct GlobalCommon {
  static PerWorld<bool> production;
  static PerWorld<bool> beta;
  static PerWorld<bool> simulation;         // whether this world simulates battles of bots, offline
  static PerWorld<bool> hasEmbeddedServer;  // the server runs inside this game, so no other player can join

  /// The default address of the server.
  static constexpr std::string_view LocalServerAddress = "http://localhost:8420";
  static void SetServerAddress(const std::string& address);

  // The endpoints have no trailing slash.
  static PerWorld<std::string> pelkServerEndpoint;  // the play service: decks and actions of bots
  static PerWorld<std::string> pelkServiceId;
  static PerWorld<std::string> roomServerEndpoint;  // rooms, leaderboards, clans
  static PerWorld<std::string> s3Endpoint;          // content files
  static PerWorld<std::string> webEndpoint;         // pages that open in the player's browser

  static PerWorld<bool> DeveloperMode;  // shows objects that only developers need, except in production
  static PerWorld<Event<bool>> EnableDeveloperMode;
  // Hides the other player's data, the hints and both players' kill counts in battles, except in production.
  static PerWorld<bool> MinimizeGameUI;
  // True while a developer tests a dungeon.
  static PerWorld<bool> dungeonLevelEnv;

  // The address of the players' community; empty while there is none.
  static constexpr std::string_view discordURL = "";
  static constexpr std::string_view AppleID = "0000000000";  // the game's id in a store

  /// Logs the program's name and version.
  static void Init();

  static void SetDeveloperMode(bool isOn);
  static void SetSimulation() { simulation = true; }
  static void SetDungeonLevelEnv(bool enable) { dungeonLevelEnv = enable; }

  static void SetMinimizeGameUI(bool enable) { MinimizeGameUI = enable; }

  /// The keys of the remote pictures on the title and loading screens.
  struct Theme {
    static constexpr std::string_view Loading = "loading_theme";
    static constexpr std::string_view LoadingTower = "loadingTower_theme";
    static constexpr std::string_view Title = "title_theme";
    static constexpr std::string_view TitleLogo = "titleLogo_theme";
    static constexpr std::array Preloadings{Loading, LoadingTower};
  };
};

}  // namespace Viza
