#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rules/language.h"
#include "rules/player_types.h"

namespace Viza {

/// A picture that the lobby shows at its start, for some time.
struct ImageNotice {
  /// A link over a part of the picture.
  struct Button {
    float width = 0;
    float height = 0;
    float x = 0;
    float y = 0;
    std::string cloudSprite;
    std::string linkURL;
  };

  std::string cloudSprite;                     // the remote pictures' names begin with it
  std::vector<VimoLanguage> titleL10ns;        // languages with a title picture of their own
  std::vector<VimoLanguage> bgL10ns;           // … with a background of their own
  std::optional<SealedContentsTypes> tellsOf;  // who can't open that yet isn't told of it
  int activatedAt = 0;                         // Unix seconds
  int duration = 0;                            // seconds
  Button linkButton;

  int EndTimestamp() const { return activatedAt + duration; }
  bool Activated() const;  // runs now

  // In English for the other languages
  std::string GetTitleSpriteName(VimoLanguage language) const;
  std::string GetBgSpriteName(VimoLanguage language) const;

  /// Null when the notice links nowhere.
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
