#pragma once
#include <string>
#include <string_view>

#include "engine/draw/sprite.h"
#include "records/inbox.h"
#include "rules/language.h"

/// Functions for displaying mail.
namespace Viza::MailLooks {

/// Returns the text in this language, or the first text if there is none.
std::string InLanguage(const OrderedMap<std::string, std::string>& texts, VimoLanguage language);

/// Returns the rank in a text such as "… Rank 3", or 0 if there is none.
int ExtractRankFromMessage(std::string_view message);

/// Returns the reward's picture. For a chest that rewards a rank, it depends on the rank, which is read from
/// the mail's text.
Sprite Picture(const Mail& mail, const MailReward& reward);
/// Returns the mail's icon: the picture of its most valuable reward, or of the sender for announcements.
Sprite Icon(const Mail& mail);

}  // namespace Viza::MailLooks
