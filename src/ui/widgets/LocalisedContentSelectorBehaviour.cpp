/*
 * Switches on the objects listed for the current language and switches off those that are only in
 * the other lists. It runs on creation, unless there is a layer element that isn't visible yet,
 * and again at each onShow of that element.
 */
#include "ui/widgets/LocalisedContentSelectorBehaviour.h"

#include "engine/ComponentType.h"
#include "foundation/CollectionUtil.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/localisation/Loc.h"
#include "ui/localisation/LocalizationSettings.h"

namespace mirrowen {

COMPONENT_TYPE(LocalisedContentSelectorBehaviour,
               Component,
               (m_target, DefaultContent, JapaneseContent, KoreanContent))

void LocalisedContentSelectorBehaviour::onCreated() {
  if (m_target) m_target->onShow.add(*this, [this](IUiShowHide&) { Resolve(); });
  if (!m_target || m_target->isVisible()) Resolve();
}

void LocalisedContentSelectorBehaviour::Resolve() {
  const LanguageDefinition* language = Loc::GetCurrentLanguage();
  // Without a language the code is empty, which leads to the default content.
  const std::string code = language ? language->code : "";
  const auto& chosen = code == "ja" ? JapaneseContent : code == "ko" ? KoreanContent : DefaultContent;
  for (const auto* list : {&DefaultContent, &JapaneseContent, &KoreanContent}) {
    for (const Weak<SceneObject>& item : *list) {
      // An object may stand in several lists. Asking the chosen list alone gives the same answer
      // at each visit, whatever the order.
      if (item) item->setActive(contains(chosen, item));
    }
  }
}

}  // namespace mirrowen
