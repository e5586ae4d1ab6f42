#include "rules/global_common.h"

#include "engine/device/application.h"
#include "engine/log.h"
#include "rules/constants/bots.h"

namespace Viza {

PerWorld<bool> GlobalCommon::production = true;
PerWorld<bool> GlobalCommon::beta = false;
PerWorld<bool> GlobalCommon::simulation = false;
PerWorld<bool> GlobalCommon::hasEmbeddedServer = false;

static std::string MakeLocalUrl(const char* path) {
  return std::string(GlobalCommon::LocalServerAddress) + path;
}
PerWorld<std::string> GlobalCommon::pelkServerEndpoint = MakeLocalUrl("/play");
PerWorld<std::string> GlobalCommon::pelkServiceId = std::string(Constants::PelkServiceId);
PerWorld<std::string> GlobalCommon::roomServerEndpoint = MakeLocalUrl("/rooms");
PerWorld<std::string> GlobalCommon::s3Endpoint = MakeLocalUrl("/content");
// Empty until SetServerAddress or EmbeddedServices::StartDecksPageServer sets it.
PerWorld<std::string> GlobalCommon::webEndpoint;

void GlobalCommon::SetServerAddress(const std::string& address) {
  pelkServerEndpoint = address + "/play";
  roomServerEndpoint = address + "/rooms";
  s3Endpoint = address + "/content";
  webEndpoint = address;
}

void GlobalCommon::Init() {
  Log("Start Tower Quorin");
  Log("Version:" + Application::current->version);
}

PerWorld<bool> GlobalCommon::DeveloperMode = false;
PerWorld<Event<bool>> GlobalCommon::EnableDeveloperMode;
void GlobalCommon::SetDeveloperMode(bool isOn) {
  DeveloperMode = isOn;
  EnableDeveloperMode->Raise(isOn);
}

PerWorld<bool> GlobalCommon::MinimizeGameUI = false;
PerWorld<bool> GlobalCommon::dungeonLevelEnv = false;

}  // namespace Viza
