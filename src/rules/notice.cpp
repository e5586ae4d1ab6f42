#include "rules/notice.h"

#include <algorithm>
#include <string_view>

#include "engine/string_utils.h"
#include "rules/time_helper.h"

namespace Viza {

namespace {

std::string GetSpriteName(const std::string& cloudSprite, std::string_view part, VimoLanguage language,
                          const std::vector<VimoLanguage>& translated) {
  const bool isTranslated = std::ranges::count(translated, language) > 0;
  return cloudSprite + std::string(part) + ToLower(NameOf(isTranslated ? language : VimoLanguage::English));
}

}  // namespace

bool ImageNotice::Activated() const {
  return TimeHelper::OngoingUtcNow(TimeHelper::FromTimestamp(activatedAt),
                                   TimeHelper::FromTimestamp(EndTimestamp()));
}

std::string ImageNotice::GetTitleSpriteName(VimoLanguage language) const {
  return GetSpriteName(cloudSprite, "_title_", language, titleL10ns);
}

std::string ImageNotice::GetBgSpriteName(VimoLanguage language) const {
  return GetSpriteName(cloudSprite, "_bg_", language, bgL10ns);
}

const ImageNotice::Button* ImageNotice::GetLinkButton() const {
  return linkButton.cloudSprite.empty() || linkButton.linkURL.empty() ? nullptr : &linkButton;
}

}  // namespace Viza
