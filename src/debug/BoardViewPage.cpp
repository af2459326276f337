/*
 * Fills a debug page with a switch that hides the items, the moves whose sequences are still
 * playing, and the effort of the items that have a record. The page function looks for Contexts
 * first, because the helpers fetch it with Need. The helpers read the entities afresh and keep
 * nothing between calls.
 */
#include <cstdio>

#include "board/entities/Contexts.h"
#include "board/entities/GameComponents.h"
#include "board/entities/ViewComponents.h"
#include "board/items/ItemEffortModel.h"
#include "board/moves/PlayerMoveUtil.h"
#include "board/view/AbstractEntitySceneObject.h"
#include "board/view/SimpleSequenceDirector.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"

namespace mirrowen {

// One hidden item is enough for the switch to read as on, even if others can be seen.
static bool isHidden() {
  return Injection::Need<Contexts>().game().GetGroup(GameMatcher().AllOf<HiddenComponent>()).count() > 0;
}

static void setHidden(bool areHidden) {
  for (GameEntity* item : Injection::Need<Contexts>().game().GetEntities())
    item->setFlag<HiddenComponent>(areHidden);
}

// What is still being shown: the board waits for it.
static void writeSequences(DebugPage& page) {
  page.heading("Sequences");
  for (const ViewEntity* sequence : Injection::Need<Contexts>().view().GetEntities()) {
    const auto* view = sequence->find<SequenceViewComponent>();
    const auto* director = view && view->sceneObject ? view->sceneObject->SequenceDirector() : nullptr;
    const PlayerMoveEntity* const move = director ? director->ownerEntity() : nullptr;
    // A sequence without a scene object, a director or an owning move is left out, since the move
    // gives the row its label.
    if (!move) continue;
    page.show(PlayerMoveUtil::GetActionLabel(*move), director->FindWhatIsPlaying());
    // Selectors on inactive objects are listed too, so a branch that is switched off still shows
    // up.
    for (const auto* selector : director->object().findAllBelow<AbstractSequenceSelector>(Inactive::Include))
      page.show(selector->object().name, selector->GetSelectorDescription());
  }
}

static void writeEffort(DebugPage& page) {
  const auto* efforts = Injection::Get<ItemEffortModel>();
  if (!efforts) return;
  page.heading("Effort: energy + waiting");
  for (const GameEntity* item : Injection::Need<Contexts>().game().GetEntities()) {
    const GameEntityDefinition* definition = item->definition();
    const ItemEffortRecord* record = definition ? efforts->TryGetEffortRecord(*definition) : nullptr;
    if (!record) continue;
    char text[64];
    // Efforts of 12.34 and 5 read "12.3 + 5.0"; a longer text would be cut at 63 characters.
    std::snprintf(text, sizeof text, "%.1f + %.1f", record->energyEffort, record->cooldownEffort);
    page.show(definition->id(), text);
  }
}

// How the board looks, and why it waits.
void boardViewPage(DebugPage& page) {
  if (!Injection::Get<Contexts>()) return;
  page.flag("HideItems", isHidden(), setHidden);
  writeSequences(page);
  writeEffort(page);
}

}  // namespace mirrowen
