/*
 * Gathers the component types of the canvas in one fixed table and gives a view of it. A new
 * component has to be entered here to be among them; the entries stand in alphabetical order.
 */
#include "engine/canvas/ComponentTypes.h"

#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Drawing.h"
#include "engine/canvas/Glow.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Layout.h"
#include "engine/canvas/Panel.h"
#include "engine/canvas/ProgressBar.h"
#include "engine/canvas/RectTransform.h"
#include "engine/canvas/ScrollFit.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Toggle.h"

namespace engine {

// The span points into a static array, so it stays valid for the whole run. Graphic isn't in it:
// its draw() is pure virtual, so none can be made by itself.
std::span<const ComponentType* const> canvasTypes() {
  static constexpr const ComponentType* types[] = {
      &Button::Type,
      &Canvas::Type,
      &CanvasGroup::Type,
      &Drawing::Type,
      &Glow::Type,
      &GridLayout::Type,
      &Image::Type,
      &InputField::Type,
      &Label::Type,
      &LayoutElement::Type,
      &Mask::Type,
      &Panel::Type,
      &ProgressBar::Type,
      &RectTransform::Type,
      &ScrollFit::Type,
      &ScrollView::Type,
      &SizeFitter::Type,
      &Slider::Type,
      &StackLayout::Type,
      &Toggle::Type,
      &ToggleGroup::Type,
  };
  return types;
}

}  // namespace engine
