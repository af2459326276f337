/*
 * Lets a tutorial set texts, pictures and animator flags on its own element by the names of child
 * objects. The setters look their part up afresh through find, and a part that is absent or lacks
 * the wanted component is passed over in silence.
 */
#include "meta/tutorials/TutorialConfigurable.h"

#include "engine/ComponentType.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/framework/OstrelUIController.h"

namespace mirrowen {

COMPONENT_TYPE(TutorialConfigurable, AnimatedLayerElement, ())

template <class T>
T* TutorialConfigurable::find(const std::string& part) const {
  const SceneObject* found = OstrelUIController::FindChildWithNameRecursive(object(), part);
  return found ? found->find<T>() : nullptr;
}

void TutorialConfigurable::SetConfigureString(const std::string& part, const std::string& text) {
  if (auto* label = find<Label>(part)) label->m_text = text;
}

void TutorialConfigurable::SetConfigureSprite(const std::string& part, const Ref<Picture>& picture) {
  auto* image = find<Image>(part);
  if (!image) return;
  image->m_picture = picture;
  // Enabling follows the picture both ways, so a later real one shows the image again.
  image->setEnabled(picture != nullptr);
}

void TutorialConfigurable::SetConfigureAnimationParam(const std::string& part,
                                                      const std::string& parameter,
                                                      bool value) {
  if (auto* animator = find<Animator>(part)) animator->setBool(parameter, value);
}

}  // namespace mirrowen
