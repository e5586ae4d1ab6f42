#pragma once
#include <memory>

#include "core/images/cloud_sprite_binder.h"
#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// For developers: shows a selected picture from the content server.
class CloudSpriteScene : public Component {
 public:
  void Next() { Choose(m_selectedIndex + 1); }
  void Previous() { Choose(m_selectedIndex - 1); }
  void Load();

  void OnCreated() override;

 private:
  void Choose(int index);

  Ref<Image> image;
  Ref<Label> keyText;
  int m_selectedIndex = 0;
  std::unique_ptr<CloudSpriteBinder> m_binder;
  COMPONENT(CloudSpriteScene, Component, image, keyText, Next, Previous, Load)
};

}  // namespace Viza
