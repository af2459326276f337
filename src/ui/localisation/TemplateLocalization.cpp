/*
 * Gives mapped labels their texts on creation, at a change of language and on request. With
 * m_isAutoTranslate off, nothing happens until the first call of TranslateFields; from then on the
 * labels follow the language too.
 */
#include "ui/localisation/TemplateLocalization.h"

#include "ui/localisation/Loc.h"

namespace mirrowen {

COMPONENT_TYPE(TemplateLocalization, Component, (m_mappings, m_isAutoTranslate))

void TemplateLocalization::onCreated() {
  Loc::onLocChanged.add(*this, [this] {
    if (m_isAutoTranslate || m_wasTranslated) TranslateFields();
  });
  if (m_isAutoTranslate) TranslateFields();
}

void TemplateLocalization::TranslateFields() {
  // Set before the check, so that a call that comes before Loc is available is made up for at the
  // next onLocChanged.
  m_wasTranslated = true;
  if (!Loc::isAvailable()) return;
  for (const TextFieldToLocalizationMapping& mapping : m_mappings) {
    if (mapping.m_textfield && !mapping.m_locReference.m_id.empty()) {
      Loc::ApplyTranslation(*mapping.m_textfield, mapping.m_locReference);
    }
  }
}

// The result points into m_mappings, so it must not be kept while mappings are added or removed.
// What is changed through it shows after TranslateFields.
TextFieldToLocalizationMapping* TemplateLocalization::GetMapping(const Label& label) {
  for (TextFieldToLocalizationMapping& mapping : m_mappings) {
    if (mapping.m_textfield == &label) return &mapping;
  }
  return nullptr;
}

TemplateLocalization* TemplateLocalization::FindLocDefinition(const Label& label) {
  // Starts at the label's own object and goes up to the root, passing over components that don't
  // map this label.
  for (const SceneObject* object = &label.object(); object; object = object->parent()) {
    for (const Ref<Component>& component : object->components()) {
      auto* localization = dynamic_cast<TemplateLocalization*>(component.get());
      if (localization && localization->GetMapping(label)) return localization;
    }
  }
  return nullptr;
}

}  // namespace mirrowen
