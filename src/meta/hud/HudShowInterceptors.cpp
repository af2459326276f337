/*
 * Two gates that decide whether an element may show: one reads a feature's state, the other the
 * current node of a progression path. Both register themselves with the element in their
 * constructor. The second also listens to its path, and shows or hides the element when the answer
 * changes and its action allows that.
 */
#include "meta/hud/HudShowInterceptors.h"

#include "foundation/Injection.h"
#include "meta/story/ExperienceProgressionTimeline.h"
#include "meta/story/ProgressionManager.h"
#include "meta/story/StoryProgressionTimeline.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

MetaHudFeatureShowInterceptor::MetaHudFeatureShowInterceptor(BaseLayerElement& element, std::string feature)
    : m_feature(std::move(feature)) {
  element.RegisterInterceptor(*this);
}

bool MetaHudFeatureShowInterceptor::CanShow(IUiShowHide&) { return FeatureModel::IsFeatureActive(m_feature); }

// Levels gives the path of the player's level; every other value, None included, gives the
// story's.
static IProgressionPath& pathOf(ContentPath path) {
  const auto& progression = Injection::Need<ProgressionManager>();
  if (path == ContentPath::Levels) return progression.playerLevel()->path();
  return progression.storyProgressionPath()->path();
}

// Tests one bit: ShowAndHide is 2 | 4 = 6, and 6 & 4 isn't zero, so Hide is part of it.
static bool has(AutomaticAction all, AutomaticAction one) { return int32_t(all) & int32_t(one); }

MetaHudContentVisibilityInterceptor::MetaHudContentVisibilityInterceptor(BaseLayerElement& element,
                                                                         ContentPath path,
                                                                         AutomaticAction action)
    : m_element(&element), m_progressionPath(&pathOf(path)) {
  element.RegisterInterceptor(*this);
  pathOf(path).onCurrentNodeChanged.add(*this, [this, action](ProgressionNode*) {
    if (!m_element || m_element->isShown() == CanShow(*m_element)) return;
    if (m_element->isShown()) {
      if (has(action, AutomaticAction::Hide)) m_element->Hide();
    } else if (has(action, AutomaticAction::Show)) {
      m_element->Show();
    }
  });
}

bool MetaHudContentVisibilityInterceptor::CanShow(IUiShowHide&) {
  const ProgressionNode* node = m_progressionPath ? m_progressionPath->currentNode() : nullptr;
  return node && !node->isEndOfPath();
}

}  // namespace mirrowen
