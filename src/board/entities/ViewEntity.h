/*
 * Fixes which component types a view entity is declared with, and names the matcher type for such
 * entities. The components are only declared in the list, so including this header doesn't bring
 * in their definitions; code that reads or writes their members needs the headers that define
 * them. Some types, such as the id and the lock, are in the list of the player's moves too, so the
 * same component can serve several kinds of entity.
 */
#pragma once

#include "board/entities/LockableEntity.h"
#include "engine/entities/EntityContext.h"

namespace mirrowen {

namespace view {
// Has to be declared ahead of the list: a name with a namespace in front can't be introduced
// inside the template arguments, as the unqualified ones are. The namespace keeps it apart from
// the ViewComponent that items carry, which leads to a view entity, while this one leads to the
// scene object.
struct ViewComponent;
}

// What the player sees of the board: one for each item, each move that is being shown, and each effect. Its
// components stand in ViewComponents.h.
class ViewEntity : public LockableEntityWith<class CounterComponent,
                                             class CullingComponent,
                                             class HealthComponent,
                                             class IgnoreImpulseComponent,
                                             class SpriteChooserComponent,
                                             class ViewPortalComponent,
                                             class ViewTemplateComponent,

                                             struct DeadComponent,
                                             struct DefinitionComponent,
                                             struct DepthOverrideComponent,
                                             struct EffectActionComponent,
                                             struct EffectComponent,
                                             struct EffectTargetComponent,
                                             struct EffectViewComponent,
                                             struct EffectViewTemplate,
                                             struct HiddenViewProgress,
                                             struct IdComponent,
                                             LockedComponent,
                                             struct MergeTargetComponent,
                                             struct MovementTween,
                                             struct OwnerComponent,
                                             struct PositionComponent,
                                             struct SequenceTemplateComponent,
                                             struct SequenceViewComponent,
                                             struct TimelineSequenceAction,
                                             view::ViewComponent,
                                             struct ViewHandlingLayerComponent,
                                             struct ViewPositionComponent,
                                             struct ViewSpringComponent> {};

using ViewMatcher = Matcher<ViewEntity>;

}  // namespace mirrowen
