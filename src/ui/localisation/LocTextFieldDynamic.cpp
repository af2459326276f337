/*
 * Fits a label's letter sizes and line spacing to Japanese or Korean. onCreated keeps the label's
 * own sizes, and each change of language puts these back before the new language's options apply,
 * so that nothing of the former language lingers.
 */
#include "ui/localisation/LocTextFieldDynamic.h"

#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

COMPONENT_TYPE(LocTextFieldDynamic, Component, (m_fieldOptions))

void LocTextFieldDynamic::onCreated() {
  m_label = object().find<Label>();
  if (!m_label) return;
  m_autoSize = m_label->m_autoSize;
  m_minSize = m_label->m_minSize;
  m_maxSize = m_label->m_maxSize;
  Loc::onLocChanged.add(*this, [this] { resolveOptions(); });
  // resolveOptions reads the selected language, which is null before Initialise. A call left out
  // here is made up for by onLocChanged.
  if (Loc::isAvailable()) resolveOptions();
}

void LocTextFieldDynamic::resolveOptions() {
  if (!m_label) return;
  Label& label = *m_label;
  label.m_autoSize = m_autoSize;
  label.m_minSize = m_minSize;
  label.m_maxSize = m_maxSize;
  Loc::AdjustLineSpacing(label);

  const std::string& code = Loc::selectedLanguage()->code;
  if (code != "ja" && code != "ko") return;
  const LocTextLocalisedOptions& options = code == "ja" ? m_fieldOptions.m_japanese : m_fieldOptions.m_korean;
  if (options.m_adjustAutoSize) {
    label.m_autoSize = options.m_enableAutoSize;
    label.m_minSize = options.m_autoSizeMin;
    label.m_maxSize = options.m_autoSizeMax;
  }
  if (options.m_adjustLineSpacing) {
    // Kept as a difference to the label's own spacing: an override of 4 on a label with 10 gives
    // -6.
    label.languageLineSpacing = options.m_lineSpacingOverride - label.m_lineSpacing;
  }
}

}  // namespace mirrowen
