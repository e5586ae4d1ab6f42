/*
 * Keeps a scene's popups on a stack and runs their opening and closing. Opening a popup pushes two
 * entries, first its cover and then the popup itself, each with a new id that its close request
 * carries. Closing works by id, so a late request from an earlier use of a pooled popup finds
 * nothing. Code called on the way may open or close other popups, so the stack is searched again
 * after such calls.
 */
#include "core/popups/popup_manager.h"

#include <algorithm>

#include "core/objects/object_pools.h"
#include "core/popups/popup_back_cover.h"
#include "core/popups/spinner_popup.h"
#include "core/sound/play_sound.h"
#include "engine/draw/camera.h"
#include "engine/ui/last_press_position.h"
#include "engine/ui/selection.h"
#include "engine/ui/touch_area.h"
#include "engine/world.h"

namespace Viza {

static PerWorld<int> s_genId = 0;

/// When a popup opens or closes, touches are ignored for kBlockAllTapsSeconds, because the player can't have
/// seen the change yet. Touches near the last one are ignored for kBlockSecondTapSeconds, because the player
/// may tap again if nothing seemed to happen.
static constexpr float kBlockAllTapsSeconds = 0.25f, kBlockSecondTapSeconds = 0.5f;

static constexpr Vec2 kSecondTapArea{160, 160};

static bool IsSpinner(const PopupComponent& component) {
  return dynamic_cast<const SpinnerPopup*>(&component) != nullptr;
}
static bool FillsScreen(const PopupComponent& component) {
  const auto* popup = dynamic_cast<const Popup*>(&component);
  // A cover isn't a Popup, so the cast gives null and the cover never counts as filling the
  // screen.
  return popup && popup->isFullScreen();
}
static void PlayPopupSound(const PopupComponent& component, std::string_view sound) {
  // Covers are silent, so a popup and its cover make one sound together.
  if (dynamic_cast<const Popup*>(&component) && !IsSpinner(component)) PlaySound(sound);
}

// ---- Opening

SceneObject& PopupManager::TakeFromPool(std::string_view componentName) {
  GlobalPools* pools = GlobalPools::instance();
  // "AlertPopup" is looked up as "Popup/AlertPopup". Missing pools and unknown names both end in
  // the exception below.
  SceneObject* object = pools ? pools->Instantiate("Popup/" + std::string(componentName)) : nullptr;
  if (!object) throw std::runtime_error("unknown popup " + std::string(componentName));
  return *object;
}

void PopupManager::OpenPopup(PopupComponent& popup, std::string_view name, const std::function<void()>& setUp,
                             int order, int alpha) {
  PopupBackCover& cover = OpenCover(name, order, alpha);
  if (IsSpinner(popup)) cover.fadeInDelaySeconds = SpinnerPopup::kShowDelaySeconds;
  // Behind a full-screen popup, a dark cover would only be seen when the popup closes.
  if (FillsScreen(popup)) cover.m_alpha = 0;
  SceneObject& object = popup.Object();
  object.GetOrAdd<Canvas>();
  object.SetParent(m_popupRoot.Get());
  object.SetLocalPosition({0, 0});
  popup.SetCover(&cover);
  // With order 10, the cover gets 10 and the popup 11. kOrderInFront is passed on unchanged,
  // because adding 1 to it would give the ordinary order 0.
  OpenPopupComponent(popup, setUp, order == kOrderInFront ? kOrderInFront : order + 1);
  ChangeFullPopupCount(popup, 1);
  PlayPopupSound(popup, "PopupOpen");
  BlockAccidentalTaps(popup);
}

// The shield is a child of the popup root and not of the popup, so it stays when a closed popup
// returns to its pool.
void PopupManager::BlockAccidentalTaps(const PopupComponent& changed) {
  SceneObject& shield = m_popupRoot->AddChild("Shield");
  // With the same order, the shield is above the popup, because it comes later in the tree.
  shield.Add<Canvas>().SetOrder(changed.GetOrder());
  shield.GetOrAddRect() = {.anchorMin = {0, 0}, .anchorMax = {1, 1}};
  auto& touches = shield.Add<TouchArea>();
  // Both delays count from now: the shield covers the screen until 0.25 seconds, then only an area
  // around the last press until 0.5 seconds. The press position is read when the area shrinks.
  CallAfter(&shield, kBlockAllTapsSeconds, [&shield, &touches] {
    shield.SetWorldPosition(Camera::Main().ScreenToWorld(LastPressPosition()));
    touches.area = kSecondTapArea;
  });
  CallAfter(&shield, kBlockSecondTapSeconds, [&shield] { Destroy(&shield); });
}

PopupBackCover& PopupManager::OpenCover(std::string_view targetName, int popupOrder, int coverAlpha) {
  SceneObject& object = m_popupRoot->AddChild(std::string(targetName) + "_cover");
  object.Add<Canvas>();
  auto& cover = object.Add<PopupBackCover>();
  if (coverAlpha != kDefaultCoverAlpha) cover.m_alpha = coverAlpha;
  OpenPopupComponent(cover, {}, popupOrder);
  return cover;
}

void PopupManager::OpenPopupComponent(PopupComponent& component, const std::function<void()>& setUp,
                                      int popupOrder) {
  const int id = ++s_genId;
  component.ComponentID = id;
  component.Open();
  // Must come before the entry is added, because GenerateOrder compares with the components
  // already on the stack.
  component.SetOrder(popupOrder == kOrderInFront ? GenerateOrder() : popupOrder);
  m_popupComponents.push_back({&component});
  component.OpenByManager();
  // Set before `setUp`, which may already close the popup. As popups are pooled, they may outlive this
  // manager.
  component.OnCloseRequested = [manager = Ref<PopupManager>(this), id] {
    if (manager) manager->Close(id);
  };
  if (setUp) setUp();
  // If `setUp` has closed the component, its id is no longer found, and it must not take the focus
  // back.
  if (Search(id)) component.OnFocused();
}

int PopupManager::GenerateOrder() const {
  if (m_popupComponents.empty()) return m_baseOrder;
  const int top = Peek() ? Peek()->GetOrder() : 0;
  // With base order 100, the first cover gets 100, its popup 101 and the next cover 102. If the
  // front popup was opened at a fixed order and has 501, the next cover gets 502. The count still
  // gives a usable order if the front component no longer exists.
  return std::max(static_cast<int>(m_popupComponents.size()) + m_baseOrder, top + 1);
}

void PopupManager::ChangeFullPopupCount(const PopupComponent& component, int change) {
  // Other components raise no event, so listeners hear only of changes to the number.
  if (!FillsScreen(component)) return;
  m_fullPopupCount += change;
  ChangedFullPopup.Raise(m_fullPopupCount);
}

// ---- Searching and closing

PopupComponent* PopupManager::Search(int componentID) const {
  for (const Entry& entry : m_popupComponents)
    if (entry.component && entry.component->ComponentID == componentID) return entry.component.Get();
  return nullptr;
}

void PopupManager::Close(int componentID) { Close(componentID, "PopupClose"); }

void PopupManager::Close(int componentID, std::string_view sound) {
  const auto hasId = [=](const Entry& entry) {
    return entry.component && entry.component->ComponentID == componentID;
  };
  const auto entry = std::find_if(m_popupComponents.begin(), m_popupComponents.end(), hasId);
  // The entry stays on the stack while it closes, so a second request for the same id can arrive
  // from a handler. It ends here, and the count and the sound aren't repeated.
  if (entry == m_popupComponents.end() || std::exchange(entry->closing, true)) return;
  PopupComponent& component = *entry->component;
  component.Opened = false;
  ChangeFullPopupCount(component, -1);
  PlayPopupSound(component, sound);
  // Covers are left out, because the popup they belong to already adds a shield.
  if (dynamic_cast<const Popup*>(&component)) BlockAccidentalTaps(component);
  component.CloseByManager();  // this may open other popups
  // Searches by id again, because closing the cover has erased an entry and handlers may have
  // added some, so `entry` may be invalid.
  std::erase_if(m_popupComponents, hasId);
  if (PopupComponent* front = Peek()) front->OnFocused();
}

void PopupManager::ClosePopupLately() {
  if (const PopupComponent* front = Peek()) Close(front->ComponentID);
}

void PopupManager::CloseAll() {
  const auto isOpen = [](const Entry& entry) { return entry.component && !entry.closing; };
  while (true) {
    // Starts again from the front each time, because Close changes the stack. Popups opened by a
    // closing one are therefore closed too. Entries that are already closing are skipped, or the
    // loop would pick them forever.
    const auto front = std::find_if(m_popupComponents.rbegin(), m_popupComponents.rend(), isOpen);
    if (front == m_popupComponents.rend()) return;
    Close(front->component->ComponentID);
  }
}

void PopupManager::OnTouchScreen() {
  const PopupComponent* front = Peek();
  // A touch on the cover selects the cover, so the front popup is no longer selected and closes.
  // If the touch only ended typing, the cover has cleared the selection instead, and the popup
  // stays open.
  if (!front || !Selection::Current() || front->IsSelected() || front->OnlyButtonClosable) return;
  Close(front->ComponentID, "PopupCloseButton");
}

}  // namespace Viza
