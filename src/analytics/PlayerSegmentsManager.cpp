#include "analytics/PlayerSegmentsManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/settings/SettingsDatabase.h"
#include "economy/CurrencyManager.h"
#include "engine/Clock.h"
#include "meta/story/ProgressionManager.h"
#include "save/player/PlayerModel.h"
#include "services/AnalyticsEvents.h"
#include "services/ISegmentationService.h"
#include "state/conditions/DataConditionalResolver.h"

namespace mirrowen {

static SegmentationModel& model() { return Injection::Get<PlayerModel>()->segmentation; }

void PlayerSegmentsManager::Initialize() {
  const auto* service = IServiceManager::Find<ISegmentationService>();
  const auto told = service ? service->GetSegments() : std::vector<SegmentData>();
  for (AbstractPlayerSegmentDefinition& row : *CMS::settings()->m_segmentDefinitions) {
    Segment& segment = segments.emplace_back(Segment{&row});
    segment.isIn = dynamic_cast<ClientSegmentDefinition*>(&row)
                       ? model().segments.contains(row.m_segmentId)
                       : std::ranges::count(told, row.m_segmentId, &SegmentData::id) > 0;
  }
}

void PlayerSegmentsManager::EvaluateConditions() {
  PlayerSegmentsChangedEvent changed;
  for (Segment& segment : segments) {
    const auto* row = dynamic_cast<const AbstractConditionalSegmentDefinition*>(segment.definition.get());
    if (!row || segment.isForced) continue;
    const bool isIn =
        DataConditionalResolver::Instance().ResolveNotEmpty(row->m_conditions, ResolveLogic::All);
    if (isIn == segment.isIn) continue;
    segment.isIn = isIn;
    changed.data.push_back({row->id(), isIn});
    if (dynamic_cast<const ClientSegmentDefinition*>(row)) {
      isIn ? void(model().segments.insert(row->m_segmentId)) : void(model().segments.erase(row->m_segmentId));
      model().RegisterChange();
    } else if (const auto* told = dynamic_cast<const SkerrinSegmentDefinition*>(row);
               told && told->m_assignmentMethod == PlayerSegmentBackendAssignment::Statistic) {
      model().traits.SetInt("Segment:" + told->m_assignmentPropertyId, isIn ? 1 : 2, true);
    }
  }
  if (changed.data.empty()) return;
  if (auto* service = IServiceManager::Find<ISegmentationService>()) service->UpdateTraits(model().traits);
  track(std::move(changed));
}

std::optional<bool> PlayerSegmentsManager::IsInSegment(const AbstractPlayerSegmentDefinition& row) const {
  const auto found =
      std::ranges::find_if(segments, [&](const Segment& segment) { return segment.definition == &row; });
  return found == segments.end() ? std::nullopt : std::optional(found->isIn);
}

void PlayerSegmentsManager::UpdateSegmentation() {
  PlayerTraits& traits = model().traits;
  traits.ClearOldHistory(7);
  const ProgressionValues values = Injection::Get<ProgressionManager>()->GetProgressionValues();
  const DateTime installed = Injection::Get<PlayerModel>()->InstallTime();
  const int32_t days = int32_t((Injection::Get<Clock>()->utcNow().date() - installed.date()).days());
  const auto set = [&](const char* key, int32_t value) { traits.SetInt(key, value, true); };
  set("lvl", values.level);
  set("gd", values.gameDay);
  set("tn", values.task);
  set("opt", values.openTasks);
  set("gm", int32_t(Injection::Get<CurrencyManager>()->GetCurrency(CurrencyId::Gems)->GetValue()));
  set("dsi", days);
  set("dssc", days - traits.GetInt("dosc"));
  set("dssg", days - traits.GetInt("dosg"));
  set("dssm", days - traits.GetInt("dosm"));
  set("ddp", traits.GetInt("dosm") - traits.GetInt("dofs"));
  if (traits.GetInt("dols") < days) {
    traits.IncrementInt("apd");
    set("dols", days);
  }
  traits.UpdateRatios();
  if (auto* service = IServiceManager::Find<ISegmentationService>()) service->UpdateTraits(traits);
}

}  // namespace mirrowen
