#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// The search for the player's account where it isn't known what opened it: the services may have another
/// name now, or the preferences are lost. The device and each provider may lead to one, and he wants the one
/// that he has played last. Whoever leads the search signs in the ways that it names, and tells it what came
/// of them.
class AccountSearch {
 public:
  /// False when there is nothing to look for.
  bool Begin();
  /// After the way that was known has led nowhere: the services may have gone back to an older state. False
  /// when it has been tried.
  bool BeginAfterAll();
  /// While it goes on, all ways are tried and none is taken.
  bool IsGoingOn() const { return m_isGoingOn; }
  /// The next to be tried; at the end the one that leads to the player's account. Nothing when there is none,
  /// or when it may be another one than that behind a way which has failed, or than one that is banned.
  std::optional<Authtypes> NextWay();

  void Find(Authtypes way, const std::string& playFabId) { m_found.push_back({way, playFabId}); }
  std::function<void()> tellBan;  // of an account behind one of the ways
  bool hasGivenUpWay = false;     // a provider failed, and the device took its place

  /// The providers by which the player has signed in from this folder.
  static std::vector<Authtypes> KnownProviders();
  /// For searches to come.
  static void NoteOpened(const std::string& playFabId);

 private:
  struct FoundAccount {
    Authtypes way{};
    std::string playFabId;
  };
  std::optional<Authtypes> WayToLastPlayed();

  bool m_isGoingOn = false, m_hasBegun = false;
  std::vector<Authtypes> m_waysLeft;  // to be tried
  std::vector<FoundAccount> m_found;
};

}  // namespace Viza
