#include "services/thread_bridge.h"

#include <deque>

#include "services/embedded_services.h"

namespace Viza {

using Message = std::vector<std::uint8_t>;

struct ThreadBridge::Mail {
  struct Asked {
    int number;
    ServiceRequest request;
  };
  struct Said {
    int link;
    Message message;
    Delivery delivery = Delivery::Sure;
    bool isEnd = false;  // the link was closed
  };
  struct Wire {
    std::deque<Message> arrived;
    bool isLost = false;
  };

  std::mutex mutex;
  std::vector<Asked> asked;
  std::vector<std::pair<int, ServiceReply>> answered;
  std::vector<Said> said;
  std::map<int, Wire> wires;
};

class ThreadBridge::Link : public RoomConnection {
 public:
  Link(int number, std::shared_ptr<Mail> mail) : m_number(number), m_mail(std::move(mail)) {
    const std::lock_guard lock(m_mail->mutex);
    m_mail->wires[m_number];
  }
  ~Link() override {
    const std::lock_guard lock(m_mail->mutex);
    m_mail->wires.erase(m_number);
    m_mail->said.push_back({.link = m_number, .message = {}, .isEnd = true});
  }
  void Send(Message message, Delivery delivery) override {
    const std::lock_guard lock(m_mail->mutex);
    m_mail->said.push_back({m_number, std::move(message), delivery});
  }
  bool Next(Message& message) override {
    const std::lock_guard lock(m_mail->mutex);
    auto& arrived = m_mail->wires[m_number].arrived;
    if (arrived.empty()) return false;
    message = std::move(arrived.front());
    arrived.pop_front();
    return true;
  }
  bool IsLost() const override {
    const std::lock_guard lock(m_mail->mutex);
    const Mail::Wire& wire = m_mail->wires[m_number];
    return wire.isLost && wire.arrived.empty();
  }

 private:
  int m_number;
  std::shared_ptr<Mail> m_mail;
};

ThreadBridge::ThreadBridge() : m_mail(std::make_shared<Mail>()) {}
ThreadBridge::~ThreadBridge() = default;

std::unique_ptr<RoomConnection> ThreadBridge::Open() {
  return std::make_unique<Link>(++m_lastNumber, m_mail);
}

void ThreadBridge::Connect(World& world) {
  ConnectWorld(
      world,
      [this](ServiceRequest request, auto done) {
        m_waiting[++m_lastNumber] = std::move(done);
        const std::lock_guard lock(m_mail->mutex);
        m_mail->asked.push_back({m_lastNumber, std::move(request)});
      },
      [this] { return Open(); });
}

void ThreadBridge::DeliverReplies() {
  std::vector<std::pair<int, ServiceReply>> answered;
  {
    const std::lock_guard lock(m_mail->mutex);
    answered.swap(m_mail->answered);
  }
  for (auto& [number, reply] : answered) m_waiting.extract(number).mapped()(std::move(reply));
}

void ThreadBridge::ExchangeMessages(EmbeddedServices& services) {
  std::vector<Mail::Asked> asked;
  std::vector<Mail::Said> said;
  {
    const std::lock_guard lock(m_mail->mutex);
    asked.swap(m_mail->asked);
    said.swap(m_mail->said);
  }
  for (Mail::Asked& question : asked)
    services.QueueRequest(std::move(question.request),
                          [mail = m_mail, number = question.number](ServiceReply reply) {
                            const std::lock_guard lock(mail->mutex);
                            mail->answered.emplace_back(number, std::move(reply));
                          });
  for (Mail::Said& speech : said) {
    if (speech.isEnd) {
      m_links.erase(speech.link);
      continue;
    }
    std::unique_ptr<RoomConnection>& link = m_links[speech.link];
    if (!link) link = services.Rooms().Open();
    link->Send(std::move(speech.message), speech.delivery);
  }
  const std::lock_guard lock(m_mail->mutex);
  for (const auto& [number, link] : m_links) {
    const auto wire = m_mail->wires.find(number);
    if (wire == m_mail->wires.end()) continue;  // the link was just closed
    for (Message news; link->Next(news);) wire->second.arrived.push_back(std::move(news));
    wire->second.isLost = link->IsLost();
  }
}

}  // namespace Viza
