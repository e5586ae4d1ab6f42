#include "bots/simulation/simulated_world.h"

#include <cstdio>
#include <stdexcept>

#include "engine/device/assets.h"
#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/json.h"
#include "engine/log.h"
#include "rules/global_common.h"
#include "rules/random_number_gen.h"
#include "rules/title_data.h"
#include "services/play/play_service.h"
#include "services/random_source.h"
#include "services/service_request.h"

namespace Viza {

std::string SimulatedWorld::ReadContent(const std::string& name) {
  const auto text = ReadAsset("content/" + name);
  if (!text) throw std::runtime_error("can't read content/" + name);
  return *text;
}

SimulatedWorld::SimulatedWorld(std::int32_t seed, const BotContent& botContent)
    : m_random(std::make_unique<RandomSource>(static_cast<std::uint32_t>(seed))),
      m_service(std::make_unique<PlayService>(botContent.botDecks, botContent.nickNames, *m_random)),
      m_world(std::make_unique<World>(WorldSettings{.dataFolder = {}, .virtualUtc = 1'700'000'000})) {
  const World::Scope scope(*m_world);
  GlobalCommon::SetSimulation();
  RandomNumberGen::Refresh(static_cast<std::int32_t>(m_random->Below(1u << 31)));
  SetLogSink([](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
  });
  TitleData::instance().Deserialize(
      {{std::string(TitleDataKey::Constants), ReadContent("titledata/constants.json")}});
  AddWebHandler(
      *GlobalCommon::pelkServerEndpoint, [this](const WebRequest& request, const WebReplyCallback& reply) {
        const ServiceRequest serviceRequest = ToServiceRequest(request, *GlobalCommon::pelkServerEndpoint);
        if (onPlayData && serviceRequest.path.starts_with("/real-time-play-data/push"))
          onPlayData(serviceRequest.body);
        const ServiceReply serviceReply = m_service->Handle(serviceRequest);
        reply(serviceReply.status, serviceReply.body);
      });
  AddWebHandler(*GlobalCommon::roomServerEndpoint + "/getbotdeck", [this](const WebRequest& request,
                                                                          const WebReplyCallback& reply) {
    const std::string opponent = PercentDecode(request.body.value_or(""));
    reply(200, WriteJson(m_service->CreateBotProfile(ReadJson<BotDeckInfo::RequestParam>(opponent).value())));
  });
}
SimulatedWorld::~SimulatedWorld() = default;

}  // namespace Viza
