/*
 * Placeholders that follow a pool container from linking to unlinking, and the tracker that knows
 * which of them still wait. Link() attaches at once when the container is no longer loading, else
 * when it raises onReady; both ways go through finishLoading(). Unlink() undoes this in reverse
 * and is also what return and destruction come down to. The subclasses only say what attaching
 * means: taking an object from the pool, or showing a shared picture.
 */
#include "foundation/InstancePlaceholder.h"

#include <algorithm>

#include "engine/canvas/Image.h"
#include "engine/draw/Picture.h"
#include "foundation/ManagedPool.h"

namespace mirrowen {

COMPONENT_TYPE(AbstractInstancePlaceholder, PooledInstance, (m_onInstanceAttached, m_onInstanceDetached))
COMPONENT_TYPE(SceneObjectInstancePlaceholder, AbstractInstancePlaceholder, (m_containerOverwrite))
COMPONENT_TYPE(SpriteInstancePlaceholder, AbstractInstancePlaceholder, (m_targetImage))
COMPONENT_TYPE(PlaceholderLoadTracker, Component, ())

void AbstractInstancePlaceholder::Link(ManagedPoolContainer& container) {
  // A placeholder has one container at a time, so the former instance and listener go first.
  Unlink();
  m_instanceContainer = Ref<ManagedPoolContainer>(&container);
  m_isLoading = true;
  onLinked.raise(*this);
  if (m_instanceContainer != &container) return;  // a listener has other plans
  if (!container.isLoading()) return finishLoading();
  // Only a container that is still loading gets this far, so the tracker never waits for one that
  // was ready.
  m_tracker = object().findAbove<PlaceholderLoadTracker>();
  if (m_tracker) m_tracker->await(*this);
  container.onReady.add(*this, [this](ManagedPoolContainer&) { finishLoading(); });
}

void AbstractInstancePlaceholder::finishLoading() {
  if (!m_isLoading) return;  // unlinked by another listener
  m_isLoading = false;
  // A container may stop loading without being ready. Then nothing is attached, but the tracker is
  // still told, or its screen would go on waiting.
  if (m_instanceContainer->IsReady()) {
    AttachInstance(*m_instanceContainer);
    for (const ComponentCall& call : std::vector(m_onInstanceAttached)) call();
    // The listeners are taken out before they are called, so each hears of one attachment only.
    std::exchange(m_onAttached, {}).raise(*this);
  }
  if (m_tracker) m_tracker->drop(*this);
}

void AbstractInstancePlaceholder::Unlink() {
  if (!m_instanceContainer) return;
  m_isLoading = false;
  m_instanceContainer->onReady.remove(*this);
  // Those who are told of the detaching can still reach the instance; onUnlinked comes when both
  // it and the container are gone.
  if (hasInstance()) {
    for (const ComponentCall& call : std::vector(m_onInstanceDetached)) call();
    onDetached.raise(*this);
    DetachInstance();
  }
  m_instanceContainer.reset();
  onUnlinked.raise(*this);
  if (m_tracker) m_tracker->drop(*this);
}

void AbstractInstancePlaceholder::OnReturnToPool() {
  // Cleared before Unlink(), so these listeners don't hear of the return. Those of onDetached
  // still do.
  m_onAttached.clear();
  onUnlinked.clear();
  Unlink();
}

void SceneObjectInstancePlaceholder::AttachInstance(ManagedPoolContainer& container) {
  m_instance = container.Get(m_containerOverwrite ? *m_containerOverwrite : object());
  if (m_instance) m_instance->object().place.scale = {1, 1, 1};
}

void SceneObjectInstancePlaceholder::DetachInstance() {
  // Emptied first, so hasInstance() is already false while the instance goes back.
  const Weak<PooledInstance> instance = std::exchange(m_instance, {});
  if (instance) instance->ReturnToPool();
}

void SpriteInstancePlaceholder::AttachInstance(ManagedPoolContainer& container) {
  if (!m_targetImage) m_targetImage = object().find<Image>();
  m_instance = Ref<Picture>(dynamic_cast<Picture*>(container.shared()));
  if (!m_targetImage) return;
  m_targetImage->m_picture = m_instance;
  m_targetImage->setEnabled(true);
}

void SpriteInstancePlaceholder::DetachInstance() {
  m_instance.reset();
  if (m_targetImage) m_targetImage->m_picture.reset();
}

bool PlaceholderLoadTracker::IsAwaitingPlaceholderLoad() const {
  return std::ranges::any_of(m_placeholders, [](const auto& p) { return bool(p); });
}

void PlaceholderLoadTracker::await(AbstractInstancePlaceholder& placeholder) {
  m_placeholders.push_back(&placeholder);
}

void PlaceholderLoadTracker::drop(AbstractInstancePlaceholder& placeholder) {
  // Raised only if the placeholder was waited for, and after it was taken out, so listeners see
  // the new state.
  if (std::erase(m_placeholders, &placeholder) > 0) onPlaceholderAction.raise(*this);
}

}  // namespace mirrowen
