#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/label.h"

namespace Viza {

/// Provides named values for labels.
class ITextUpdaterSource {
 public:
  struct Number {
    std::int32_t value = 0;
    bool needFormat = false;  // whether to show thousands separators
  };
  virtual std::string GetTextForTextUpdater(std::string_view name) = 0;
  /// Empty if the value isn't a number.
  virtual std::optional<Number> GetNumberForTextUpdater(std::string_view name) = 0;

 protected:
  ~ITextUpdaterSource() = default;
};

/// Keeps a label's text up to date with a named value of its source.
class TextUpdater : public Component {
 public:
  std::string textName;

  /// Ignores a source that isn't a component.
  void SetTextUpdaterSource(ITextUpdaterSource* newSource);
  void OnFrame() override;

 private:
  Ref<Label> text;
  Ref<ITextUpdaterSource> source;
  std::string prevText;
  std::int32_t prevNumber = -1;
  COMPONENT(TextUpdater, Component, textName, text, source)
};

}  // namespace Viza
