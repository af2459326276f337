#include "analytics/PlayerSegmentsManager.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

// "x" leaves a segment to its conditions again.
void segmentsPage(DebugPage& page) {
  const auto* manager = Injection::Get<PlayerSegmentsManager>();
  if (!manager) return;
  for (const PlayerSegmentsManager::Segment& segment : manager->segments()) {
    const std::string id = segment.definition->id();
    page.choice(id, segment.isIn ? "in" : "out", {"in", "out", "x"}, [id](const auto& chosen) {
      Injection::Need<PlayerSegmentsManager>().Force(
          id, chosen == "x" ? std::nullopt : std::optional(chosen == "in"));
    });
  }
  page.heading("Traits");
  for (const auto& [key, value] : Injection::Need<PlayerModel>().segmentation.traits.intTraits)
    page.show(key, std::to_string(value));
}

}  // namespace mirrowen
