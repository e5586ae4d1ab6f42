#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rules/language.h"
#include "rules/player_types.h"

namespace Viza {

/// A picture with news that the lobby shows during a limited period.
struct ImageNotice {
  /// An additional picture on the notice, which opens a link.
  struct Button {
    float width = 0;
    float height = 0;
    float x = 0;
    float y = 0;
    std::string cloudSprite;
    std::string linkURL;
  };

  std::string cloudSprite;                     // start of the names of the title picture and background
  std::vector<VimoLanguage> titleL10ns;        // languages with their own title picture
  std::vector<VimoLanguage> bgL10ns;           // languages with their own background
  std::optional<SealedContentsTypes> tellsOf;  // shown only to players who have unlocked this feature
  int activatedAt = 0;                         // Unix seconds
  int duration = 0;                            // seconds
  Button linkButton;

  int EndTimestamp() const { return activatedAt + duration; }
  bool Activated() const;  // whether its period includes the current time

  // Languages without their own picture use the English one.
  std::string GetTitleSpriteName(VimoLanguage language) const;
  std::string GetBgSpriteName(VimoLanguage language) const;

  /// Null if the button has no picture or no link.
  const Button* GetLinkButton() const;
};
BOOST_DESCRIBE_STRUCT(ImageNotice::Button, (), (width, height, x, y, cloudSprite, linkURL))
BOOST_DESCRIBE_STRUCT(ImageNotice, (),
                      (cloudSprite, titleL10ns, bgL10ns, tellsOf, activatedAt, duration, linkButton))

struct Notice {
  ImageNotice imageNotice;
};
BOOST_DESCRIBE_STRUCT(Notice, (), (imageNotice))

}  // namespace Viza
