#include "rules/global_common.h"

#include "rules/constants.h"

namespace Viza {

PerWorld<bool> GlobalCommon::production = true;
PerWorld<bool> GlobalCommon::beta = false;
PerWorld<bool> GlobalCommon::simulation = false;

PerWorld<std::string> GlobalCommon::pelkServerEndpoint = std::string("http://localhost:8420/play");
PerWorld<std::string> GlobalCommon::pelkServiceId = std::string(Constants::PelkServiceId);
PerWorld<std::string> GlobalCommon::roomServerEndpoint = std::string("http://localhost:8420/rooms");
PerWorld<std::string> GlobalCommon::s3Endpoint = std::string("http://localhost:8420/content");
PerWorld<std::string> GlobalCommon::webEndpoint = std::string("http://localhost:8420");

PerWorld<bool> GlobalCommon::DeveloperMode = false;
PerWorld<bool> GlobalCommon::MinimizeGameUI = false;
PerWorld<Event<bool>> GlobalCommon::EnableDeveloperMode;
PerWorld<bool> GlobalCommon::dungeonLevelEnv = false;

}  // namespace Viza
