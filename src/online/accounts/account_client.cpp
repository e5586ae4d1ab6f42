#include "online/accounts/account_client.h"

#include "engine/log.h"
#include "engine/world.h"

namespace Viza {

static PerWorld<AccountClient> s_client;

AccountClient& AccountClient::Instance() { return s_client; }

std::string AccountError::GenerateErrorReport() const {
  std::string report(NameOf(Error));
  report += " (" + std::to_string(static_cast<int>(Error)) + "): " + ErrorMessage;
  for (const auto& [field, texts] : ErrorDetails)
    for (const std::string& text : texts) report += "\n" + field + ": " + text;
  return report;
}

static ServiceReply Failure(AccountErrorCode code, std::string message) {
  return {200, WriteJson(AccountReply{static_cast<int>(code), std::move(message), {}, {}})};
}

void AccountClient::Start(std::string_view name, std::string body, bool isLogin,
                          std::function<void(const AccountReply&)> finish) {
  const auto pending = m_pending.emplace_back(std::make_shared<Pending>());
  pending->finish = std::move(finish);
  if (!isLogin && !IsSignedIn()) {
    pending->reply = Failure(AccountErrorCode::NotSignedIn, "Nobody is signed in");
  } else if (!m_transport) {
    pending->reply = ServiceReply();
  } else {
    m_transport({"/account/" + std::string(name), isLogin ? "" : m_ticket, std::move(body)},
                [pending](ServiceReply reply) { pending->reply = std::move(reply); });
  }
  KeepListening();
}

void AccountClient::KeepListening() {
  if (std::exchange(m_listening, true)) return;
  World::Current().Post([this] {
    m_listening = false;
    Listen();
    if (!m_pending.empty()) KeepListening();
  });
}

void AccountClient::Listen() {
  for (std::size_t round = m_pending.size(); round > 0 && m_pending.front()->reply; --round) {
    const auto pending = m_pending.front();
    m_pending.pop_front();
    std::optional<AccountReply> reply;
    if (pending->reply->status == 200) reply = ReadJson<AccountReply>(pending->reply->body);
    if (!reply)
      reply = {static_cast<int>(AccountErrorCode::ConnectionError), "The service did not answer", {}, {}};
    Guard("account reply", [&] { pending->finish(*reply); });
  }
}

}  // namespace Viza
