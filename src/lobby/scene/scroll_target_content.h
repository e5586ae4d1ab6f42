#pragma once
#include <string>
#include <vector>

#include "core/scenes/panel_content_type.h"
#include "engine/component_type.h"

namespace Viza {

class BasePanel;
class MainScene;

/// A section of a lobby page to which other code can scroll by one of its keys.
class ScrollTargetContent : public Component {
 public:
  virtual std::vector<std::string> GetPanelTypeStrings() const = 0;
  virtual void Init(MainScene&) {}  // called when the page has registered it
  void OnCreated() override;

 protected:
  Ref<BasePanel> basePanel;  // the page that contains it
  COMPONENT(ScrollTargetContent, Component)
};

/// A section whose key is its PanelContentType.
class PanelContent : public ScrollTargetContent {
 public:
  std::vector<std::string> GetPanelTypeStrings() const override { return {GetTypeString(panelType)}; }

 private:
  PanelContentType panelType{};
  COMPONENT(PanelContent, ScrollTargetContent, panelType)
};

}  // namespace Viza
