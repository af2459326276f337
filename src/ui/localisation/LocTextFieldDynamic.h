#pragma once

#include "engine/ComponentType.h"
#include "engine/canvas/Label.h"
#include "foundation/Engine.h"

namespace mirrowen {

struct LocTextLocalisedOptions {
  bool m_adjustAutoSize = false, m_enableAutoSize = false;
  float m_autoSizeMin = 0, m_autoSizeMax = 0;
  bool m_adjustLineSpacing = false;
  float m_lineSpacingOverride = 0;
};

struct LocTextFieldOptions {
  LocTextLocalisedOptions m_japanese, m_korean;
};

// Sets the label on its object differently where the script needs it: other letter sizes, other lines. It
// stands behind the LocTextField, so that it has the last word.
class LocTextFieldDynamic final : public Component {
 public:
  static const ComponentType Type;

  LocTextFieldOptions m_fieldOptions;

 protected:
  void onCreated() override;

 private:
  void resolveOptions();

  Weak<Label> m_label;
  // What it was made with.
  bool m_autoSize = false;
  float m_minSize = 0, m_maxSize = 0;
};

}  // namespace mirrowen

namespace engine {
COMPONENT_STRUCT(mirrowen::LocTextLocalisedOptions,
                 m_adjustAutoSize,
                 m_enableAutoSize,
                 m_autoSizeMin,
                 m_autoSizeMax,
                 m_adjustLineSpacing,
                 m_lineSpacingOverride)
COMPONENT_STRUCT(mirrowen::LocTextFieldOptions, m_japanese, m_korean)
}  // namespace engine
