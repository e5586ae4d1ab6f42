#include "battle/core/monsters/mono_installation.h"
#include "battle/ui/field/pooled_views.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Shows a mine, a trap or another installation on the path. Blocks have one of three pictures, and mines are
/// slightly scattered. The scattering doesn't affect the battle.
class InstallationView : public ViewOf<MonoInstallation> {
 public:
  void Show(const MonoInstallation& installation) override {
    if (std::exchange(m_id, installation.InstallationId) != installation.InstallationId)
      SetSprite(installation);
    Object().SetLocalPosition(ToCanvasUnits(installation.position + m_offset));
    Object().scale = {installation.scale, installation.scale};
  }

 private:
  void SetSprite(const MonoInstallation& installation) {
    constexpr int kBlockPictureCount = 3;
    const std::string name = PictureNames::InFolder("install", installation.type);
    const bool isBlock = installation.type == InstallationType::Block;
    picture->sprite = isBlock ? name + "_" + std::to_string(m_id % kBlockPictureCount + 1) : name;

    const bool isMine = installation.type == InstallationType::Landmine ||
                        installation.type == InstallationType::SpecialLandmine;
    const auto scatter = [](int number) { return 0.05f * static_cast<float>(number % 11) / 10 - 0.025f; };
    m_offset = isMine ? Vec2{scatter(m_id * 7), scatter(m_id * 3)} : Vec2{};
  }

  Ref<SpriteRenderer> picture;
  int m_id = -1;
  Vec2 m_offset;
  COMPONENT(InstallationView, Component, picture)
};
REGISTER_COMPONENT(InstallationView);

}  // namespace Viza
