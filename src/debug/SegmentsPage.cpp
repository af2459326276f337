/*
 * Lists the player's segments with a choice to force them, and the traits below. The page takes a
 * copy of the segment states when it is built, while a choice goes to the PlayerSegmentsManager
 * found at that time. Without that manager the page stays empty.
 */
#include <map>

#include "analytics/PlayerSegmentsManager.h"
#include "debug/DebugOptions.h"
#include "foundation/Injection.h"
#include "foundation/MoravelStringUtil.h"
#include "save/player/PlayerModel.h"
#include "state/environment/EnvironmentModel.h"

namespace mirrowen {

// "x" leaves a segment to its conditions again.
void segmentsPage(DebugPage& page) {
  const auto* manager = Injection::Get<PlayerSegmentsManager>();
  if (!manager) return;
  // Just a notice: the choices are listed below it all the same.
  if (!Injection::Need<EnvironmentModel>().IsTestConfigActive())
    page.heading("Forced segmentation is available only in Test Environments.");
  // The map sorts the segments by id. If two share an id, the later one decides what is shown.
  std::map<std::string, bool> segments;
  for (const PlayerSegmentsManager::Segment& segment : manager->segments())
    segments[segment.definition->id()] = segment.isIn;
  for (const auto& [id, isIn] : segments) {
    page.choice(id, isIn ? "in" : "out", {"in", "out", "x"}, [id = id](const auto& chosen) {
      // "in" forces true, "out" forces false, and "x" passes nullopt, which is neither.
      Injection::Need<PlayerSegmentsManager>().Force(
          id, chosen == "x" ? std::nullopt : std::optional(chosen == "in"));
    });
  }
  page.heading("Traits");
  // LogTraits keeps this reference, so the player model has to outlive the page's action. The rows
  // above it hold the values of the moment when the page was built.
  const SegmentationModel& player = Injection::Need<PlayerModel>().segmentation;
  for (const auto& [key, value] : player.traits.intTraits) page.show(key, std::to_string(value));
  for (const auto& [key, value] : player.traits.floatTraits) page.show(key, MoravelStringUtil::Digits(value));
  page.action("LogTraits", [&player] { player.LogTraits(); });
}

}  // namespace mirrowen
