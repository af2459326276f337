#pragma once

#include <map>
#include <vector>

#include "content/data/shared/RecolorConfig.h"
#include "engine/Component.h"
#include "engine/Random.h"
#include "foundation/Engine.h"

namespace engine {
class Drawing;
}

namespace mirrowen {

class SkeletonAnimation;

// Gives figures and drawings their own colours, by chance, out of a palette. Their shapes name the colours
// that may change: "SplatR_Highlight" where light falls on what is red by itself, and "SplatR_Shadow".
class RecolorItem final : public Component {
 public:
  static const ComponentType Type;

  // All on its object and below it when empty.
  std::vector<Weak<SkeletonAnimation>> m_renderers;
  std::vector<Weak<Drawing>> m_drawings;

  void GenerateColoursAndInitialise(const ColorPalette& palette);
  void GenerateColourSettings(const ColorPalette& palette);
  // Shows the colours that were chosen.
  void SetColors();

  struct Highlights {
    Color highlight, shadow;
  };
  const std::map<SplatColor, Highlights>& colorSettings() const { return m_colorSettings; }

 private:
  std::map<SplatColor, Highlights> m_colorSettings;
  Random m_random = Random::unpredictable();
};

}  // namespace mirrowen
