/*
 * Sends an event once the available context covers what the event asks for, and keeps it in a
 * queue until then. SubmitEvent stamps the time and tries at once; SetAvailable changes the level
 * and goes through the queue again from the oldest. Both rely on send, which fills in the
 * parameters and answers false when the event has to wait.
 */
#include "analytics/AnalyticsDispatcher.h"

#include "analytics/AnalyticsContexts.h"
#include "save/player/PlayerModel.h"
#include "services/ServiceManager.h"

namespace mirrowen {

void AnalyticsDispatcher::SetAvailable(AnalyticsContext context) {
  m_available = context;
  // None is sent twice, whatever happens on the way, and others may come meanwhile.
  for (size_t i = 0; i < m_PendingEvents.size();) {
    const Ref<AnalyticsEventData> event = std::move(m_PendingEvents[i]);
    m_PendingEvents.erase(m_PendingEvents.begin() + ptrdiff_t(i));
    // A refused event returns to its old place and i steps past it. After a sent one i stays,
    // since the next event has moved into that slot.
    if (!send(*event)) m_PendingEvents.insert(m_PendingEvents.begin() + ptrdiff_t(i++), event);
  }
}

void AnalyticsDispatcher::SubmitEvent(const Ref<AnalyticsEventData>& event) {
  event->timeStamp = Injection::Get<Clock>()->utcNow();
  if (!send(*event)) m_PendingEvents.push_back(event);
}

bool AnalyticsDispatcher::send(AnalyticsEventData& event) {
  if (m_available == AnalyticsContext::Nothing) return false;
  // It happened under these circumstances, whenever it can be sent.
  if (event.session.isNull()) addSessionContext(event);
  if (event.context > m_available) return false;
  if (event.context >= AnalyticsContext::Board) addBoardContext(event);
  if (event.context >= AnalyticsContext::WalletDiff && !event.parameters.has("wltd"))
    event.parameters.set("wltd", Json::list());
  if (event.context >= AnalyticsContext::Wallet) event.parameters.set("wlt", walletContext());
  if (event.context >= AnalyticsContext::Progression) {
    event.parameters.set("prg", progressionContext());
    event.session.set("svid", toAnalytics(Injection::Need<PlayerModel>().behaviour.SaveId()));
  }
  // What the event already carries wins over a session value of the same name.
  for (const Json::Member& member : event.session.members()) {
    if (!event.parameters.has(member.name)) event.parameters.set(member.name, member.value);
  }
  (void)Injection::Get<ServiceManager>()->aggregates.eventTracking.SubmitEvent(event);
  return true;
}

}  // namespace mirrowen
