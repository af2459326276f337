#pragma once

#include "engine/canvas/Label.h"
#include "ui/localisation/EngineLocTextReference.h"

namespace mirrowen {

struct TextFieldToLocalizationMapping {
  Weak<Label> m_textfield;
  EngineLocTextReference m_locReference;
};

// Translates many labels of a template from its root, for who fills in their gaps:
//
//   cell.GetMapping(sender)->m_locReference.m_replacements = {{LocReplacementType::Custom, name, "SENDER"}};
//   cell.TranslateFields();
class TemplateLocalization final : public Component {
 public:
  static const ComponentType Type;

  std::vector<TextFieldToLocalizationMapping> m_mappings;
  // False leaves the labels as they are until somebody calls TranslateFields().
  bool m_isAutoTranslate = true;

  void TranslateFields();
  // The first one of that label, or null.
  TextFieldToLocalizationMapping* GetMapping(const Label& label);

  // The nearest one above a label that translates it, or null.
  static TemplateLocalization* FindLocDefinition(const Label& label);

 protected:
  void onCreated() override;

 private:
  bool m_wasTranslated = false;
};

}  // namespace mirrowen

namespace engine {
COMPONENT_STRUCT(mirrowen::TextFieldToLocalizationMapping, m_textfield, m_locReference)
}  // namespace engine
