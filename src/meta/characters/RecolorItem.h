#pragma once

#include <map>
#include <vector>

#include "content/data/shared/RecolorConfig.h"
#include "engine/Component.h"
#include "engine/Random.h"
#include "foundation/Engine.h"

namespace mirrowen {

class SkeletonAnimation;

// Gives the figures on its object and below their own colours, by chance, out of a palette. Their shapes name
// the colours that may change: "SplatR_Highlight" where light falls on what is red by itself, and
// "SplatR_Shadow".
class RecolorItem final : public Component {
 public:
  static const ComponentType Type;

  // All below when empty.
  std::vector<Weak<SkeletonAnimation>> m_renderers;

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
