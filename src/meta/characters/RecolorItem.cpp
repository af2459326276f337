/*
 * Draws a highlight and a shadow for each splat colour of a palette and paints the figures and
 * drawings below its object with them. Choosing and showing are separate steps: new settings
 * become visible only with SetColors.
 */
#include "meta/characters/RecolorItem.h"

#include <algorithm>
#include <cmath>

#include "engine/ComponentType.h"
#include "engine/canvas/Drawing.h"
#include "foundation/Log.h"
#include "meta/characters/SkeletonAnimation.h"

namespace mirrowen {

COMPONENT_TYPE(RecolorItem, Component, (m_renderers, m_drawings))

// Hue, saturation and value, each from 0 to 1.
static Color fromHsv(float hue, float saturation, float value) {
  // Works out one channel. Hue 0 with full saturation and value gives k = 5, 3 and 1, hence 1, 0
  // and 0, which is red.
  const auto part = [&](float offset) {
    const float k = std::fmod(offset + hue * 6, 6.f);
    return value * (1 - saturation * std::clamp(std::min(k, 4 - k), 0.f, 1.f));
  };
  return {part(5), part(3), part(1), 1};
}

template <class T>
static void findAll(const SceneObject& object, std::vector<Weak<T>>& known) {
  // A list that is already filled stays as it is, so objects added later are not picked up.
  if (!known.empty()) return;
  for (T* one : object.findAllBelow<T>(Inactive::Include)) known.emplace_back(one);
}

void RecolorItem::GenerateColoursAndInitialise(const ColorPalette& palette) {
  GenerateColourSettings(palette);
  findAll(object(), m_renderers);
  findAll(object(), m_drawings);
  SetColors();
}

void RecolorItem::GenerateColourSettings(const ColorPalette& palette) {
  m_colorSettings.clear();
  const auto anyColour = [this] { return fromHsv(m_random.unit(), m_random.unit(), m_random.unit()); };
  for (const auto& mapping : palette.m_colorMappings) {
    if (!mapping) continue;
    // The range matters to SetColors too, which uses this value as an index into its letters.
    if (mapping->m_splatColor <= SplatColor::None || mapping->m_splatColor > SplatColor::Magenta) {
      Log::Error("no matching prop found");
      continue;
    }
    const auto& options = mapping->m_colorOptions;
    Highlights& chosen = m_colorSettings[mapping->m_splatColor];
    // The upper bound is exclusive, so the index stays within the list. No options, or a null one,
    // leads to free random colours.
    const auto* option =
        options.empty() ? nullptr : options[size_t(m_random.between(0, int32_t(options.size())))].get();
    if (option) {
      chosen = {option->m_highlightColor, option->m_shadowColor};
    } else {
      chosen.shadow = anyColour();
      chosen.highlight = anyColour();
    }
  }
}

void RecolorItem::SetColors() {
  Shapes::Colours colours;
  for (const auto& [splat, colour] : m_colorSettings) {
    // Value 1 picks the R and makes "SplatR_Highlight" and "SplatR_Shadow".
    const std::string name = std::string("Splat") + "-RGBCYM"[size_t(splat)];
    colours[name + "_Highlight"] = colour.highlight;
    colours[name + "_Shadow"] = colour.shadow;
  }
  for (const auto& figure : m_renderers) {
    if (figure) figure->SetColours(colours);
  }
  for (const auto& drawing : m_drawings) {
    // Without a repainted copy the drawing keeps the shapes it has.
    const Ref<Shapes> painted =
        drawing && drawing->m_shapes ? drawing->m_shapes->inColours(colours) : nullptr;
    if (painted) drawing->m_shapes = painted;
  }
}

}  // namespace mirrowen
