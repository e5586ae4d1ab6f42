#include "core/images/cloud_sprite_scene.h"

#include <array>

#include "rules/global_common.h"

namespace Viza {

REGISTER_COMPONENT(CloudSpriteScene);

static constexpr std::array kPictureKeys{
    GlobalCommon::Theme::Title,        GlobalCommon::Theme::TitleLogo,
    GlobalCommon::Theme::Loading,      GlobalCommon::Theme::LoadingTower,
    std::string_view("season_banner"), std::string_view("season_pass_banner")};

void CloudSpriteScene::OnCreated() {
  m_binder = std::make_unique<CloudSpriteBinder>(this, image.Get());
  image->SetEnabled(false);
  Choose(0);
}

void CloudSpriteScene::Choose(int index) {
  const int count = static_cast<int>(kPictureKeys.size());
  m_selectedIndex = (index + count) % count;
  keyText->text = kPictureKeys[static_cast<std::size_t>(m_selectedIndex)];
}

void CloudSpriteScene::Load() { m_binder->Bind(keyText->text); }

}  // namespace Viza
