/*
 * Ties a scene object to a view entity and gives access to the interpreters below it. They are
 * collected when the object is created and, for a GameplaySceneObject, once more when its
 * placeholder delivers the content. Until a fitting one is there, m_waiting answers for the
 * contracts it serves, and AddInterpreters passes on what it was told. EntityViewUtility goes from
 * item to view entity to scene object, and each step may end in null.
 */
#include "board/view/AbstractEntitySceneObject.h"

#include <algorithm>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/view/SimpleSequenceDirector.h"
#include "engine/canvas/RectTransform.h"
#include "foundation/Log.h"

namespace mirrowen {

// The two methods of GameplaySceneObject are named here as well as declared in the class, so
// renaming one means changing both places.
COMPONENT_TYPE(AbstractEntitySceneObject, Component, ())
COMPONENT_TYPE(GameplaySceneObjectContent, Component, ())
COMPONENT_TYPE(GameplaySceneObject, AbstractEntitySceneObject, (), (OnInstanceAttached, OnInstanceDeattached))
COMPONENT_TYPE(SequenceSceneObject, AbstractEntitySceneObject, ())
COMPONENT_TYPE(EntitySceneObjectDebug, Component, ())

ViewEntity* AbstractEntitySceneObject::entity() const { return static_cast<ViewEntity*>(m_entity.get()); }
// Link takes only a ViewEntity, which is why entity() can cast the weak Object back without a
// check.
void AbstractEntitySceneObject::Link(ViewEntity& entity) { m_entity = &entity; }

void AbstractEntitySceneObject::onCreated() { AddInterpreters(object()); }

void AbstractEntitySceneObject::AddInterpreters(const SceneObject& below) {
  for (auto* interpreter : below.findAllBelow<AbstractInterpreterBehaviour>(Inactive::Include)) {
    m_interpreters.push_back(interpreter);
    // What it was told before it came would not outlast its first reset.
    interpreter->Initialize(*this);
    m_waiting.TransferTo(*interpreter);
  }
}

void AbstractEntitySceneObject::RemoveInterpreters(const SceneObject& below) {
  for (auto* interpreter : below.findAllBelow<AbstractInterpreterBehaviour>(Inactive::Include)) {
    std::erase(m_interpreters, interpreter);
  }
}

// The link to the entity is left alone here; ReturnToPool cuts it. Scale is restored last, so
// whatever OnReset does to it ends at 1.
void AbstractEntitySceneObject::Reset() {
  m_waiting.Reset();
  for (const Weak<AbstractInterpreterBehaviour>& interpreter : m_interpreters) {
    if (interpreter) interpreter->Reset();
  }
  OnReset();
  object().place.scale = {1, 1, 1};
}

void AbstractEntitySceneObject::ReturnToPool() {
  Unlink();
  // An object without a PooledInstance is only unlinked and stays where it is.
  if (auto* pooled = object().find<PooledInstance>()) pooled->ReturnToPool();
}

void GameplaySceneObject::SetSize(Vector2 size) {
  // Kept as well as applied, since content that arrives later is fitted to it by
  // OnInstanceAttached.
  m_tileSize = size;
  needRect(object()).m_sizeDelta = size;
  fitContent();
}

SceneObject* GameplaySceneObject::content() const {
  const auto* placeholder = object().find<SceneObjectInstancePlaceholder>();
  PooledInstance* instance = placeholder ? placeholder->instance() : nullptr;
  return instance ? &instance->object() : nullptr;
}

void GameplaySceneObject::fitContent() const {
  SceneObject* const shown = content();
  const RectTransform* rect = shown ? rectOf(*shown) : nullptr;
  if (!rect) return;
  const Vector2 own = rect->m_sizeDelta;
  // Each axis is scaled on its own, so proportions may change: content of 200 by 50 in a tile of
  // 100 by 100 gets 0.5 and 2. A size of zero is skipped, as it would divide by zero.
  if (own.x > 0 && own.y > 0) shown->place.scale = {m_tileSize.x / own.x, m_tileSize.y / own.y, 1};
}

void GameplaySceneObject::OnInstanceAttached() {
  fitContent();
  SceneObject* const shown = content();
  // Content without the marker is still fitted, but its interpreters are not taken in.
  if (!shown || !shown->findBelow<GameplaySceneObjectContent>(Inactive::Include)) return;
  AddInterpreters(*shown);
  // Whatever changed while the content was on its way has found no interpreter: all of it is told again.
  ViewEntity* const view = entity();
  if (!view) return;
  if (const auto* owner = view->find<OwnerComponent>(); owner && owner->entity) {
    owner->entity->announce<ViewComponent>();
  }
  view->announce<view::ViewComponent>();
}

void GameplaySceneObject::OnInstanceDeattached() {
  // The interpreters are found through content(), so the placeholder must still hold the instance
  // at this point; otherwise none are removed.
  if (const SceneObject* shown = content()) RemoveInterpreters(*shown);
}

SimpleSequenceDirector* SequenceSceneObject::SequenceDirector() const {
  return object().findBelow<SimpleSequenceDirector>(Inactive::Include);
}

void EntitySceneObjectDebug::onEnabled() { Log::Message(object().name + " is switched on"); }
void EntitySceneObjectDebug::onDisabled() { Log::Message(object().name + " is switched off"); }

ViewEntity* EntityViewUtility::GetView(const GameEntity& item) {
  const auto* view = item.find<ViewComponent>();
  return view ? view->entity.get() : nullptr;
}

AbstractEntitySceneObject* EntityViewUtility::GetSceneObject(const GameEntity& item) {
  return GetSceneObject(GetView(item));
}

AbstractEntitySceneObject* EntityViewUtility::GetSceneObject(const ViewEntity* view) {
  // Two components are involved: ViewComponent on the item names its view entity, and
  // view::ViewComponent on that entity names the scene object.
  const auto* shown = view ? view->find<view::ViewComponent>() : nullptr;
  return shown ? shown->sceneObject.get() : nullptr;
}

void EntityViewUtility::Animate(const GameEntity* item, std::string_view trigger) {
  const AbstractEntitySceneObject* shown = item ? GetSceneObject(*item) : nullptr;
  // With no animator interpreter in the list yet, this yields m_waiting, so the trigger is kept
  // for the content to come.
  auto* animator = shown ? shown->GetInterpreter<IAnimatorInterpreter>() : nullptr;
  if (animator) animator->SetTrigger(trigger);
}

}  // namespace mirrowen
