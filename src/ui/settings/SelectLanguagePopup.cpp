/*
 * Builds one toggle for each supported language and keeps the code of the one that is on. Nothing
 * changes in the game until Confirm() hands that code to Loc; the clean-up there follows when the
 * popup has closed.
 */
#include "ui/settings/SelectLanguagePopup.h"

#include "engine/canvas/Label.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

SCREEN_TYPE(SelectLanguagePopup, PopupBase, (m_toggleGroup, m_toggleGO), (Confirm))

void SelectLanguagePopup::onCreated() {
  // Has to come before the loop, which compares each language with it to find the toggle that
  // starts switched on.
  m_selectedLanguageCode = Loc::selectedLanguage()->code;
  for (const LanguageDefinition& language : Loc::supportedLanguages()) {
    Toggle& toggle = *m_toggleGO.instantiate(m_toggleGroup->object());
    toggle.m_group = m_toggleGroup;
    if (auto* label = toggle.object().findBelow<Label>()) Loc::AddSelectLanguageLabel(*label, language);
    if (language.code == m_selectedLanguageCode) toggle.setSilently(true);
    // The code is copied into the handler, which outlives this pass of the loop.
    toggle.changed.add(*this, [this, code = language.code](bool on) {
      // A toggle that goes off reports too, and must not overwrite the choice of the one that went
      // on.
      if (on) m_selectedLanguageCode = code;
    });
  }
}

void SelectLanguagePopup::Confirm() {
  // With the language unchanged there is nothing to switch, so the popup just closes.
  if (m_selectedLanguageCode == Loc::selectedLanguage()->code) return Close();
  Loc::UserSelectedLanguage(m_selectedLanguageCode);
}

void SelectLanguagePopup::DoCompleteClose() {
  PopupBase::DoCompleteClose();
  Loc::CleanUpAfterLanguageSelectPopup();
}

}  // namespace mirrowen
