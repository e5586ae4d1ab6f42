#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"
#include "records/inbox.h"
#include "rules/language.h"

namespace Viza::MailDisplay {

/// Returns the text in this language. If there is none, returns the first text in another language.
std::string GetLocalizedText(const OrderedMap<std::string, std::string>& texts, VimoLanguage language);

/// Returns the rank in a message such as "… Rank 3", or 0 if it contains none. Also returns 0 for messages
/// shorter than 20 bytes.
int ExtractRankFromMessage(std::string_view message);

/// Returns the reward's picture. For a chest that the player got for their rank, the picture depends on that
/// rank, which is read from the mail's text.
Sprite RewardPicture(const Mail& mail, const MailReward& reward);
/// Returns the mail's icon: the sender's picture for announcements, and the picture of a reward for other
/// mail. If there is no such picture, returns an envelope.
Sprite Icon(const Mail& mail);

}  // namespace Viza::MailDisplay
