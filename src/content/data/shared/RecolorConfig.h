#pragma once

#include "content/framework/VeskTableItem.h"
#include "engine/Math.h"

namespace mirrowen {

// The channels of splat-painted art that can be coloured anew at run time.
enum class SplatColor : int32_t {
  None = 0,
  Red = 1,
  Green = 2,
  Blue = 3,
  Cyan = 4,
  Yellow = 5,
  Magenta = 6,
};

class HighlightShadow : public VeskItem {
 public:
  Color m_highlightColor;
  Color m_shadowColor;
  MIRROWEN_RECORD(HighlightShadow, VeskItem)
};

// The colours that a channel may get, one of them by chance; without any it gets random colours.
class ColorMapping : public VeskItem {
 public:
  SplatColor m_splatColor = SplatColor::None;
  std::vector<Ref<HighlightShadow>> m_colorOptions;
  MIRROWEN_RECORD(ColorMapping, VeskItem)
};

class ColorPalette : public VeskItem {
 public:
  std::vector<Ref<ColorMapping>> m_colorMappings;  // each channel at most once
  MIRROWEN_RECORD(ColorPalette, VeskItem)
};

// The palettes that a character may come in.
class RecolorConfig : public VeskTableItem {
 public:
  std::vector<Ref<ColorPalette>> m_palettes;
  MIRROWEN_RECORD(RecolorConfig, VeskTableItem)
};

}  // namespace mirrowen
