#include "analytics/PlayerSegmentsManager.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "save/player/PlayerModel.h"

namespace mirrowen {

void segmentsPage(DebugPage& page) {
  auto* manager = Injection::Get<PlayerSegmentsManager>();
  if (!manager) return;
  for (PlayerSegmentsManager::Segment& segment : manager->segments) {
    page.choice(
        segment.definition->id(), segment.isIn ? "in" : "out", {"in", "out", "x"}, [&](const auto& chosen) {
          segment.isForced = chosen != "x";
          if (segment.isForced) segment.isIn = chosen == "in";
        });
  }
  page.heading("Traits");
  for (const auto& [key, value] : Injection::Need<PlayerModel>().segmentation.traits.intTraits)
    page.show(key, std::to_string(value));
}

}  // namespace mirrowen
