#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/label.h"

namespace Viza {

/// Whoever has named values that labels follow.
class ITextUpdaterSource {
 public:
  struct Number {
    std::int32_t value = 0;
    bool needFormat = false;  // with thousands marked
  };
  virtual std::string GetTextForTextUpdater(std::string_view name) = 0;
  /// None when the name is no number.
  virtual std::optional<Number> GetNumberForTextUpdater(std::string_view name) = 0;

 protected:
  ~ITextUpdaterSource() = default;
};

/// Keeps a label at a named value of its source.
class TextUpdater : public Component {
 public:
  std::string textName;

  /// A source that is no component is ignored.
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
