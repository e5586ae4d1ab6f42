#include "battle/core/monsters/mono_installation.h"
#include "battle/ui/field/pictures.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// A mine, a trap, a block or a cloud on the road.
class InstallationView : public ViewOf<MonoInstallation> {
 public:
  void Show(const MonoInstallation& lying) override {
    Object().SetLocalPosition(Pixels(lying.position));
    Object().scale = {lying.scale, lying.scale};
    if (std::exchange(m_type, lying.type) != lying.type)
      picture->sprite = PictureNames::Named("install", lying.type);
  }

 private:
  Ref<SpriteRenderer> picture;
  InstallationType m_type{};
  COMPONENT(InstallationView, Component, picture)
};
REGISTER_COMPONENT(InstallationView);

}  // namespace Viza
