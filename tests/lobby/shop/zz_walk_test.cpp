#include "core/app_service.h"
#include "engine/draw/bitmap.h"
#include "engine/draw/camera.h"
#include "engine/draw/snapshot.h"
#include "engine/draw/sprite.h"
#include "lobby/frame/main_scene.h"
#include "lobby/shop/shop_panel.h"
#include "texts/label_texts.h"
#include "worlds/in_the_lobby.h"
namespace Viza {
struct ZzWalk : InTheLobby {
  ZzWalk() {}
};
TEST_F(ZzWalk, Walk) {
  SetScreenSize({1080, 1920});
  if (const char* l = getenv("LANG2")) ShowLanguage(*LanguageOfCode(l));
  MainScene::Instance()->FocusPanelItem(PanelContentType::ShopSpecial);
  Wait(3);
  auto* page = MainScene::Instance()->GetPanel<ShopPanel>();
  ScrollView* view = page->Object().GetBelow<ScrollView>();
  int i = 0;
  for (float at = 0; i < 9; at += 1300) {
    view->SetPosition(std::min(at, view->Limit()));
    Wait(0.5f);
    WritePng("/tmp/shop/walk" + std::to_string(i++) + ".png", TakeSnapshot());
    if (at >= view->Limit()) break;
  }
}
}  // namespace Viza
