#pragma once
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "rules/player_types.h"
#include "rules/rewards/reward_records.h"

namespace Viza {

struct MailTarget {
  MailTargetType type{};
};
BOOST_DESCRIBE_STRUCT(MailTarget, (), (type))

struct Mail {
  std::string id;
  MailType type{};
  std::string sender;
  MailTarget target;
  OrderedMap<std::string, std::string> title;  // the key is a locale, such as "en-US"
  OrderedMap<std::string, std::string> message;
  OrderedMap<std::string, std::vector<std::string>> images;
  std::vector<MailReward> rewards;
  int activatedAt = 0;  // Unix seconds, like the next two
  int expiredAt = 0;
  int readAt = 0;
  int duration = 0;

  /// Whether the mail has expired. Also true if less than a second is left.
  bool expired() const;
};
BOOST_DESCRIBE_STRUCT(Mail, (),
                      (id, type, sender, target, title, message, images, rewards, activatedAt, expiredAt,
                       readAt, duration))

struct Inbox {
  std::vector<Mail> unread;
  std::vector<Mail> read;
  std::vector<Mail> deleted;

  /// Moves expired mail to `deleted`. Returns the number of moved mails.
  std::size_t MoveExpiredToDeleted();
};
BOOST_DESCRIBE_STRUCT(Inbox, (), (unread, read, deleted))

}  // namespace Viza
