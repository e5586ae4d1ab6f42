#include "battle/ui/effects/cue_effect.h"
#include "core/images/picture_colours.h"
#include "engine/draw/sorted_graphic.h"

namespace Viza {

/// Gives an effect the colour of the tower kind that caused it.
class Colorize : public Component, public ICueEffect {
 public:
  void OnCreated() override { graphic = Object().Get<SortedGraphic>(); }
  void Play(const Cue& cue) override { SetColor(ColourOf(cue.color)); }
  void SetColor(Colour colour) { graphic->colour = colour.WithAlpha(graphic->colour.a); }

 private:
  Ref<SortedGraphic> graphic;
  COMPONENT(Colorize, Component)
};
REGISTER_COMPONENT(Colorize);

}  // namespace Viza
