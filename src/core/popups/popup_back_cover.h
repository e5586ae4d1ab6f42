#pragma once
#include "core/popups/popup_component.h"
#include "engine/draw/image.h"

namespace Viza {

/// Dims what lies below a popup and takes the touches there.
class PopupBackCover : public PopupComponent {
 public:
  int m_alpha = 220;  // of 255, in the end

  void OnCreated() override;
  void OnStarted() override;
  void Close() override;

 private:
  Routine FadeIn();
  Ref<Image> m_image;
  RoutineHandle m_routine;
};

}  // namespace Viza
