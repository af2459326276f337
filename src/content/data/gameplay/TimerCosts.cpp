/*
 * Works out the price of skipping a timer from a table of time and cost points. GetCost walks the
 * points in order and stops at the first that reaches the remaining time, so they must go up in
 * time.
 */
#include "content/data/gameplay/TimerCosts.h"

#include <algorithm>
#include <cmath>

#include "content/framework/Fields.h"
#include "engine/Math.h"
#include "foundation/Log.h"

namespace mirrowen {

MIRROWEN_FIELDS(TimerCostDefinitionItem, FIELD(0, m_time), FIELD(1, m_cost))
MIRROWEN_FIELDS(TimerCostDefinition, FIELD(1, m_currencyId), FIELD(2, m_timeCost))

int32_t TimerCostDefinition::GetCost(TimeSpan remaining) const {
  if (remaining <= TimeSpan()) return 0;
  double timeBefore = 0;
  float costBefore = 0;
  for (const Ref<TimerCostDefinitionItem>& point : m_timeCost) {
    // A null entry gives up the whole price, but only when the walk reaches it; one behind the
    // matching point goes unnoticed.
    if (!point) {
      Log::Error("Null item in timer cost table. Id=" + m_Id);
      return -1;
    }
    const double time = point->m_time.totalSeconds();
    const float cost = float(point->m_cost);
    if (point->m_time >= remaining) {
      // With 10 at 60 s and 30 at 120 s, 90 s has a share of 0.5 and costs 20. Ahead of the first
      // point the line starts from zero, so 30 s costs 5.
      const auto share = float((remaining.totalSeconds() - timeBefore) / (time - timeBefore));
      const float rise = (cost - costBefore) * std::clamp(share, 0.0f, 1.0f);
      return roundToInt(std::ceil(costBefore + rise));
    }
    timeBefore = time;
    costBefore = cost;
  }
  // Scales the last point: 30 at 120 s makes 45 at 180 s. An empty table has nothing to scale and
  // gives -1.
  return timeBefore > 0 ? roundToInt(std::ceil(costBefore * float(remaining.totalSeconds() / timeBefore)))
                        : -1;
}

}  // namespace mirrowen
