/*
 * Finds objects on the screen by the components they carry: a button at or below a marker, the
 * group beside an entry, or whatever shows a given row of content.
 */
#include "ui/widgets/TutorialMarkers.h"

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Canvas.h"
#include "foundation/Injection.h"

namespace mirrowen {

COMPONENT_TYPE(PrimaryButtonIdentifier, Component, ())
COMPONENT_TYPE(LeaderboardContainer, Component, ())
COMPONENT_TYPE(LeaderboardCurrentPlayerEntry, Component, ())

Button* ButtonIdentifier::GetButton() const { return object().findBelow<Button>(); }

CanvasGroup* LeaderboardCurrentPlayerEntry::canvasGroup() const { return object().find<CanvasGroup>(); }

SceneObject* VeskIdentifiedSceneObject::Find(const VeskTableItem& item) {
  // Walks the whole tree at each call and stops at the first match by guid.
  for (const auto* shown : Injection::Need<World>().root().findAllBelow<IVeskIdentifiedSceneObject>()) {
    const VeskTableItem* row = shown->VeskIdentifiedItem();
    // The interface knows no object, so whoever implements it must be a Component too; otherwise
    // this cast throws.
    if (row && row->guid() == item.guid()) return &dynamic_cast<const Component*>(shown)->object();
  }
  return nullptr;
}

}  // namespace mirrowen
