#include "popups/progression/unsealed_effect_popup.h"

#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "player/badges/sealed_contents_manager.h"

namespace Viza {

REGISTER_COMPONENT(UnsealedEffectPopup);

static std::string_view IconNameOf(SealedContentsTypes type) {
  switch (type) {
    case SealedContentsTypes::QuorinModeDungeon:
    case SealedContentsTypes::QuorinModeWeeklyDungeon:
      return "pool/dungeon_chest_4";
    case SealedContentsTypes::QuorinModeClassic:
      return "art/swords";
    case SealedContentsTypes::SevenDaysMission:
      return "nav/event";
    case SealedContentsTypes::LeagueMode:
      return "icon/ranking";
    case SealedContentsTypes::AdStore:
      return "nav/shop";
    case SealedContentsTypes::AdBuff:
      return "icon/bolt";
    case SealedContentsTypes::Clan:
      return "nav/clan";
    case SealedContentsTypes::Season:
      return "currency/crown";
    case SealedContentsTypes::Quest:
      return "icon/news";
    default:
      return "icon/gift";
  }
}

void UnsealedEffectPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

Routine UnsealedEffectPopup::PlayFx(std::vector<SealedContentsTypes> types,
                                    std::function<void(SealedContentsTypes)> onFinished) {
  for (std::size_t i = 0; i < types.size(); ++i) {
    if (i > 0) co_await Seconds{1};
    Bind(types[i]);
    const SceneObject* destination = SealedContentsManager::instance().FindViewObject(types[i]);
    co_await Fly(destination ? destination->WorldPosition() : featureIcon->Object().WorldPosition());
    if (onFinished) onFinished(types[i]);
  }
  Close();
}

void UnsealedEffectPopup::Bind(SealedContentsTypes type) {
  SceneObject& icon = featureIcon->Object();
  icon.SetActive(true);
  icon.SetLocalPosition({});
  icon.scale = {1, 1};
  featureIcon->sprite = IconNameOf(type);
  contentsTitleLabel->text = SealedContentsTypesExtensions::ToName(type);
  labels->SetActive(true);
  root->SetActive(false);  // restarts its animation
  root->SetActive(true);
}

Routine UnsealedEffectPopup::Fly(Vec2 target) {
  PlaySound("Purchased");
  co_await Seconds{2};
  labels->SetActive(false);
  SceneObject& icon = featureIcon->Object();
  const Vec2 start = icon.WorldPosition();
  for (float time = 0; time < duration; time += World::Current().GetClock().DeltaTime()) {
    const float progress = time / duration;
    icon.SetWorldPosition(
        {std::lerp(start.x, target.x, curveX(progress)), std::lerp(start.y, target.y, curveY(progress))});
    icon.scale = Vec2{1, 1} * curveScale(progress);
    co_await NextFrame{};
  }
  icon.SetActive(false);
}

}  // namespace Viza
