#pragma once
#include <string>
#include <vector>

#include "core/scenes/panel_content_type.h"
#include "engine/component_type.h"

namespace Viza {

class BasePanel;
class MainScene;

/// A part of a lobby page that others can bring into view by its keys.
class ScrollTargetContent : public Component {
 public:
  virtual std::vector<std::string> GetPanelTypeStrings() const = 0;
  virtual void Init(MainScene&) {}  // the page knows it now
  void OnCreated() override;

 protected:
  Ref<BasePanel> basePanel;  // the page on which it stands
  COMPONENT(ScrollTargetContent, Component)
};

/// A section of the shop, or of the events.
class PanelContent : public ScrollTargetContent {
 public:
  std::vector<std::string> GetPanelTypeStrings() const override { return {GetTypeString(panelType)}; }

 private:
  PanelContentType panelType{};
  COMPONENT(PanelContent, ScrollTargetContent, panelType)
};

}  // namespace Viza
