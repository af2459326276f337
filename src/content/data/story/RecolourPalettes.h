/*
 * Declares recolouring data as a nest of lists: a config has palettes, a palette has mappings, and
 * a mapping offers several highlight and shadow pairs for one splat colour.
 */
#pragma once

#include "content/data/map/SplatColor.h"
#include "content/framework/VeskItemReference.h"
#include "engine/Math.h"

namespace mirrowen {

class ColorMapping;
class ColorPalette;
class HighlightShadow;

class RecolorConfig : public VeskTableItem {
 public:
  std::vector<Ref<ColorPalette>> m_palettes;
  MIRROWEN_RECORD(RecolorConfig, VeskTableItem)
};

class ColorPalette : public VeskItem {
 public:
  std::vector<Ref<ColorMapping>> m_colorMappings;
  MIRROWEN_RECORD(ColorPalette, VeskItem)
};

class ColorMapping : public VeskItem {
 public:
  SplatColor m_splatColor = {};
  // The options are told apart by their place in the list, so reordering them changes what an
  // index means.
  std::vector<Ref<HighlightShadow>> m_colorOptions;
  MIRROWEN_RECORD(ColorMapping, VeskItem)
};

class HighlightShadow : public VeskItem {
 public:
  Color m_highlightColor;  // DRAFT absent: (0, 0, 0, 0)
  Color m_shadowColor;  // DRAFT absent: (0, 0, 0, 0)
  MIRROWEN_RECORD(HighlightShadow, VeskItem)
};

}  // namespace mirrowen
