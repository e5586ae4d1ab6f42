// Downloads the title data, unless the saved copy is up to date.
#include <algorithm>

#include "core/app_service.h"
#include "core/debug_extension.h"
#include "core/platform/tracking_manager.h"
#include "engine/device/application.h"
#include "engine/device/crypto.h"
#include "engine/device/data_files.h"
#include "engine/format.h"
#include "player/backend/call_server_function.h"
#include "player/player_data.h"
#include "player/player_data_helper.h"
#include "player/player_data_ready.h"
#include "records/functions/account.h"
#include "rules/title_data.h"
#include "rules/towers/standard_tower.h"

#ifndef TITLE_DATA_PASS_PHRASE  // not a secret; a build may define its own
#define TITLE_DATA_PASS_PHRASE "Hb4tWq8NzR1mKs6YdPe3Uv9LgF2xJc7A"
#endif

namespace Viza {
namespace {

constexpr std::string_view kTitleDataFile = "cache";
using TitleTexts = OrderedMap<std::string, std::string>;
using Functions::TitleDataReply;

PerWorld<Validation> s_validation;

std::string DeriveKeyBytes(std::string_view password, int length) {
  return Crypto::DeriveKey(password, Crypto::Sha512(password), 10'000, length);
}
const std::string& InitializationVector() {
  static const std::string vector = DeriveKeyBytes(TITLE_DATA_PASS_PHRASE, 16);
  return vector;
}

/// Whether the title data can be saved. Without a data folder, nothing is kept for the next start. Without a
/// player, there is no key to encrypt the file.
bool CanSaveTitleData() {
  return !World::Current().Settings().dataFolder.empty() && !signedInPlayFabId->empty();
}

void SaveTitleDataFile(const TitleDataReply& reply) {
  if (!CanSaveTitleData()) return;
  AppService::Tracking().Event("SaveTitleDataStart", {{"class", "PlayFabCommunicator"}});
  DataFiles::Write(kTitleDataFile,
                   Crypto::EncryptAes256(WriteJson(reply), DeriveKeyBytes(*signedInPlayFabId, 32),
                                         InitializationVector()));
  AppService::Tracking().Event("SaveTitleDataEnd", {{"class", "PlayFabCommunicator"}});
}

struct StdDeck {
  StandardTower values;
};
BOOST_DESCRIBE_STRUCT(StdDeck, (), (values))
/// Values that developers are testing.
struct DevData {
  StdDeck stdDeck;
};
BOOST_DESCRIBE_STRUCT(DevData, (), (stdDeck))

void LoadDevTitleData(const TitleTexts& texts) {
  const std::string* text = texts.Find("dev");
  const auto data = text ? ReadJson<DevData>(*text) : std::nullopt;
  if (!data || data->stdDeck.values.coolTime <= 0) return;
  const StandardTower& tower = data->stdDeck.values;
  *StandardTower::current = tower;
  Log(Format("std deck config : ct = {0}, dmg = {1} pudmg = {2}", tower.coolTime, tower.dmg, tower.puDmg));
}

/// Sets the revision of the server functions if the title data forces one for the game's version or for the
/// player. The player's revision has priority.
void ApplyForcedRevisions() {
  for (const std::string& id : {Application::current->version, *signedInPlayFabId}) {
    const auto& forced = s_validation->forcedRevisions;
    const auto found = std::ranges::find(forced, id, &ForcedRevision::id);
    if (found != forced.end()) PlayFabCommunicator::SetOverrideRevision(found->revision);
  }
}

void SetTitleData(const TitleTexts& texts) {
  TitleData::instance().Deserialize(texts);
  const std::string* text = texts.Find("validation");
  s_validation = text ? ReadJson<Validation>(*text).value_or(Validation()) : Validation();
  ApplyForcedRevisions();
  LoadDevTitleData(texts);
}

/// Loads the saved title data. Ignores the file if it is damaged or belongs to another player.
void LoadSavedTitleData() {
  if (!CanSaveTitleData()) return;
  const auto bytes = DataFiles::Read(kTitleDataFile);
  if (!bytes) return;
  const auto text =
      Crypto::DecryptAes256(*bytes, DeriveKeyBytes(*signedInPlayFabId, 32), InitializationVector());
  if (!text) return;
  const auto reply = ReadJson<TitleDataReply>(*text);
  if (reply && reply->data) SetTitleData(*reply->data);
}

/// Stores the title data of a reply, if it has changed. Returns false if the reply announces new data but
/// doesn't contain it. The old data stays then.
bool ApplyTitleDataReply(TitleDataReply reply, int knownHashCode) {
  DebugExtension::LogTitleData("serverHashCode:" + std::to_string(reply.hashCode));
  if (reply.hashCode == knownHashCode && reply.hashCode != -1) {
    DebugExtension::LogTitleData("Use titleData from local.");
    return true;
  }
  if (!reply.data || reply.data->IsEmpty()) return false;
  (*reply.data)[std::string(TitleDataKey::HashCode)] = std::to_string(reply.hashCode);
  SetTitleData(*reply.data);
  SaveTitleDataFile(reply);
  if (isPlayerDataReady) {  // updates the displayed offers
    PlayerDataHelper::UpdateChests(PlayerData::instance());
    PlayerData::instance().InvokePlayerDataChanged();
  }
  DebugExtension::LogTitleData("Updated and Saved titleData.");
  return true;
}

}  // namespace

const Validation& PlayFabCommunicator::validation() { return *s_validation; }

void PlayFabCommunicator::LoadTitleData(const RequestCallback& onEnd) {
  // Title data that is already loaded may force a revision for a player who has signed in since.
  TitleData::instance().HashCode() == 0 ? LoadSavedTitleData() : ApplyForcedRevisions();
  const int knownHashCode = TitleData::instance().HashCode() == 0 ? -1 : TitleData::instance().HashCode();
  DebugExtension::LogTitleData("clientHashCode:" + std::to_string(knownHashCode));
  Call(
      Functions::GetTitleData{knownHashCode},
      [=](const auto& reply) {
        const bool isUpToDate = ApplyTitleDataReply(reply, knownHashCode);
        if (!isUpToDate) LogWarning("[titleData] the server announced newer data, but didn't send it");
        Run(onEnd, isUpToDate ? RequestResult::Succeeded : RequestResult::NoReply);
      },
      onEnd);
}

}  // namespace Viza
