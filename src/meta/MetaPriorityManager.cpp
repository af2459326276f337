/*
 * Queues promises by priority and gives one at a time its turn. CreatePromise starts a turn at
 * once if nothing is in the way, otherwise the promise waits for Update, which ends the running
 * turn or picks the next. Both measure a promise against the flags of the provider, so Activate
 * has to come first. Beside that, Update counts the popups that have come up, and MayTell and
 * TryTellAlone decide by this count whether there is room for more.
 */
#include "meta/MetaPriorityManager.h"

#include <algorithm>
#include <limits>

#include "engine/Clock.h"
#include "engine/TypeName.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/tutorials/TutorialManager.h"
#include "state/TimeUtil.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

using Promise = MetaPriorityManager::Promise;

static TimeSpan steadyNow() { return Injection::Need<Clock>().steadyNow(); }

bool Promise::mayListen() const {
  if (m_isDisposed) Log::Error("Promise already disposed");
  return !m_isDisposed;
}

// What is busy must be covered by the accepted flags and touch none of the refused ones. Accepting
// Idle and Popups is 10: busy with 10 fits, but Idle with Ads is 66, which leaves 64 over. As Idle
// is always raised, a promise that doesn't accept it never fits.
bool Promise::fits(MetaIdleFlags busy) const {
  return (int32_t(busy) & ~int32_t(metaIdleFlags)) == 0 && !hasAny(notFlags, busy);
}

void Promise::setReady(DateTime now) {
  m_isReady = true;
  m_readyTime = now;
  // A handler may drop the last other reference to this promise. The flag is set before the
  // handlers run, so one that calls OnReady in turn is served at once.
  const Ref<Promise> self(this);
  std::exchange(m_onReady, {}).tell(*this);
}

void Promise::Dispose() {
  // Only the first call tells the listeners. The promise stays in the manager's list until that is
  // next cleaned.
  if (std::exchange(m_isDisposed, true)) return;
  const Ref<Promise> self(this);
  m_onReady.clear();
  std::exchange(onDispose, {}).tell(*this);
}

// Lessons look at the game now and then only. Whatever is due at the same moment would come before the lesson
// that explains it, if they weren't asked.
static bool goesAfterLesson(const Promise& promise) {
  // The very highest priority doesn't wait for lessons.
  auto* lessons = Injection::Get<TutorialManager>();
  return lessons && promise.priority < std::numeric_limits<int32_t>::max() && lessons->ComesFirst();
}

void MetaPriorityManager::Destroy() {
  for (const Ref<Promise>& promise : std::exchange(m_promises, {})) promise->Dispose();
  m_activePromise.reset();
  m_usageFlagsProvider.reset();
}

Ref<Promise> MetaPriorityManager::CreatePromise(Object& owner,
                                                int32_t priority,
                                                MetaIdleFlags acceptable,
                                                MetaIdleFlags notFlags) {
  // Only waiting promises are found here. An owner whose turn is running can therefore queue for
  // another one.
  if (const Ref<Promise> existing = GetPromiseForOwner(owner)) {
    Log::Message("Priority Queue Promise already created for target: " + typeName(typeid(owner)) +
                 ". Returning the existing item - cache the result.");
    return existing;
  }
  std::erase_if(m_promises, [](const Ref<Promise>& promise) { return promise->IsDisposed(); });
  const Ref<Promise> promise = make<Promise>(owner, priority, acceptable, notFlags);
  const bool isFree = m_promises.empty() && (!m_activePromise || m_activePromise->IsDisposed());
  if (isFree && m_usageFlagsProvider && promise->fits(GetMetaIdleFlags()) && !goesAfterLesson(*promise)) {
    activate(promise);
  } else {
    // Goes behind its equals, so they are served in the order they came: a new 3 among 5, 3, 1
    // lands just before the 1.
    const auto behind = std::ranges::find_if(
        m_promises, [&](const Ref<Promise>& other) { return other->priority < priority; });
    m_promises.insert(behind, promise);
  }
  return promise;
}

void MetaPriorityManager::WhenQuiet(Object& owner,
                                    int32_t priority,
                                    MetaIdleFlags acceptable,
                                    std::function<void()> use) {
  if (GetPromiseForOwner(owner)) return;
  const Ref<Promise> turn = CreatePromise(owner, priority, acceptable, MetaIdleFlags::None);
  // The turn may have begun within CreatePromise already; then this runs at once, before WhenQuiet
  // returns.
  turn->OnReady(owner, [use = std::move(use)](Promise& ready) {
    use();
    ready.Dispose();
  });
}

Ref<Promise> MetaPriorityManager::GetPromiseForOwner(const Object& owner) const {
  const auto waiting = std::ranges::find_if(m_promises, [&](const Ref<Promise>& promise) {
    return promise->owner == &owner && !promise->IsDisposed();
  });
  return waiting == m_promises.end() ? nullptr : *waiting;
}

void MetaPriorityManager::activate(const Ref<Promise>& promise) {
  std::erase(m_promises, promise);
  m_activePromise = promise;
  // The length of a turn is measured by the steady clock, so setting the device's clock can't
  // stretch or cut it.
  m_turnBegan = steadyNow();
  promise->setReady(TimeUtil::deviceTime());
}

// Nothing has come up for a while.
bool MetaPriorityManager::hasLookedAround() const {
  constexpr double secondsOfLookingAround = 20;
  return (steadyNow() - m_lastBusy).totalSeconds() > secondsOfLookingAround;
}

bool MetaPriorityManager::MayTell(int32_t screens) const {
  // With 2 screens told one more is welcome, as 2 + 1 is 3, but two more are not. After a quiet
  // while the count is taken as 0.
  return !m_isOnBoard && (screens == 0 || (hasLookedAround() ? 0 : m_told) + screens <= MostScreens);
}

bool MetaPriorityManager::TryTellAlone() {
  if (!MayTell(MostScreens)) return false;
  m_told = MostScreens;
  // Starts the quiet while anew. Otherwise the full count would still be taken as 0 if the player
  // had looked around before.
  m_lastBusy = steadyNow();
  return true;
}

void MetaPriorityManager::countScreens(MetaIdleFlags busy) {
  const bool wasOnBoard = std::exchange(m_isOnBoard, hasAny(busy, MetaIdleFlags::Core));
  // Must come before the time of the last activity is renewed below: a popup after a long quiet
  // then counts as the first, not the fourth.
  if (hasLookedAround() || (wasOnBoard && !m_isOnBoard)) m_told = 0;
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  const Ref<PopupInstance> top = popups ? popups->GetTopActivePopup() : nullptr;
  // Counts each change to another top popup, also when closing one uncovers the one beneath.
  // Having none left doesn't count.
  if (std::exchange(m_lastPopup, Weak(top.get())) != top && top) ++m_told;
  if (busy != MetaIdleFlags::Idle) m_lastBusy = steadyNow();
}

void MetaPriorityManager::Update() {
  if (!m_usageFlagsProvider) return;
  countScreens(GetMetaIdleFlags());
  if (m_activePromise && m_activePromise->IsDisposed()) m_activePromise.reset();
  if (const Ref<Promise> active = m_activePromise) {
    constexpr double longestTurn = 5;
    const TimeSpan turn = steadyNow() - m_turnBegan;
    // The next promise gets its turn in a later frame at the earliest, because this one returns
    // here.
    if (!active->fits(GetMetaIdleFlags()) || turn.totalSeconds() > longestTurn) active->Dispose();
    return;
  }
  std::erase_if(m_promises, [](const Ref<Promise>& promise) { return promise->IsDisposed(); });
  const MetaIdleFlags busy = GetMetaIdleFlags();
  // The first that fits, not simply the first: a lower priority overtakes a higher one that can't
  // accept what is going on.
  const auto next =
      std::ranges::find_if(m_promises, [&](const Ref<Promise>& promise) { return promise->fits(busy); });
  // The copy keeps the promise alive while activate erases it from the list.
  if (next != m_promises.end() && !goesAfterLesson(**next)) activate(Ref<Promise>(*next));
}

MetaIdleFlags MetaPriorityManager::GetMetaIdleFlags() const {
  return m_usageFlagsProvider ? m_usageFlagsProvider->GetMetaIdleFlags() : MetaIdleFlags::None;
}

bool MetaPriorityManager::IsQuiet(MetaIdleFlags besides) const {
  const MetaIdleFlags quiet = MetaIdleFlags::None | MetaIdleFlags::Idle | besides;
  return (int32_t(GetMetaIdleFlags()) & ~int32_t(quiet)) == 0;
}

bool MetaPriorityManager::AreProcessesRunning(MetaIdleFlags flags) const {
  // Asking for Tutorial needs both of its flags raised, not either.
  return m_usageFlagsProvider && (int32_t(GetMetaIdleFlags()) & int32_t(flags)) == int32_t(flags);
}

}  // namespace mirrowen
