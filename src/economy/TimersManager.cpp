/*
 * Keeps the list of timers and drives it from a one-second tick: refills first, then removal of
 * what ran out, then timed conditions and listeners. Refill timers stay in the list and are
 * switched on and off by changes of their currency, while the others enter through StartTimer and
 * leave when they end. A refill adds to the currency, whose change callback comes back into this
 * class and may stop the same timer. Listeners can thus change the list in the middle of the work,
 * which is why loops that raise events run over copies. Each save writes the whole list.
 */
#include "economy/TimersManager.h"

#include <algorithm>

#include "content/CMSService.h"
#include "content/data/conditions/StatConfig.h"
#include "content/data/settings/SettingsDatabase.h"
#include "content/data/settings/TipJarTimerDefinition.h"
#include "economy/CurrencyManager.h"
#include "economy/SimpleTimer.h"
#include "economy/TimerEvents.h"
#include "engine/World.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "save/player/PlayerModel.h"
#include "save/records/player/TimerSaveRecords.h"
#include "services/IServerTimeService.h"
#include "services/IServiceManager.h"
#include "state/TimeUtil.h"
#include "state/conditions/ConditionUpdater.h"
#include "state/features/FeatureModel.h"

namespace mirrowen {

// The record type has to match exactly: a row of a type derived from one of these gets null, as
// does any other kind.
static Ref<TimerState> createState(TimerDefinition& definition, TimersManager& manager) {
  const RecordType& type = definition.recordType();
  if (&type == &EnergyRechargeTimerDefinition::Record) {
    return make<EnergyRechargeableTimerState>(definition, manager);
  }
  if (&type == &UnlimitedEnergyTimerDefinition::Record) {
    return make<EnergyUnlimitedTimerState>(definition, manager);
  }
  if (&type == &TipJarTimerDefinition::Record) return make<TipJarTimerState>(definition, manager);
  return nullptr;
}

// Null for timers that don't recharge.
static const RechargeTimerDefinition* rechargeOf(const TimerState& state) {
  const TimerDefinition& definition = state.definition();
  const bool recharges = definition.recordType().isA(RechargeTimerDefinition::Record);
  return recharges ? static_cast<const RechargeTimerDefinition*>(&definition) : nullptr;
}

static bool isTipJar(const TimerState& state) {
  return &state.definition().recordType() == &TipJarTimerDefinition::Record;
}

static void evaluateTimedConditions() { Injection::Need<ConditionUpdater>().EvaluateTimedUpdaters(); }

static CurrencyStat* findStat(CurrencyId currency) {
  const CurrencyManager& currencies = Injection::Need<CurrencyManager>();
  return currency != CurrencyId::None ? currencies.GetCurrency(currency) : nullptr;
}

// The order matters. The choice of clock comes before anything that asks for the time, and the
// refill timers have to exist before loadTimers, which looks them up by row to put the saved state
// into them. Only then can it be told what ran out while the game was closed.
void TimersManager::Initialize() {
  m_tickTimer = &SimpleTimer::Create(Injection::Need<World>(), 1);
  m_tickTimer->onIntervalElapsed.add(*this, [this] { tick(); });
  m_useServerTime = FeatureModel::IsFeatureActive(GameFeature::Timers_ServerTimeForSkippers);
  createRechargeTimers();
  loadTimers();
  endTimersThatRanOut();
  evaluateTimedConditions();
}

// Without timer settings this ends before the currencies are listened to, so their changes start
// and stop nothing.
void TimersManager::createRechargeTimers() {
  const SettingsDatabase* settings = CMS::settings();
  if (!settings || !settings->m_timers) return Log::MessageRelease("rechargeTimers is null");
  const auto definitions = ExtractValues(settings->m_timers->m_defaultRechargeTimers);
  for (RechargeTimerDefinition* definition : definitions) {
    if (!definition) {
      std::string known;
      for (const RechargeTimerDefinition* other : definitions) known += other ? " " + other->m_Id : "";
      Log::Error("definition is null, recharge timers length is " + std::to_string(definitions.size()) + ":" +
                 known);
    } else if (Ref<TimerState> state = createState(*definition, *this)) {
      m_allTimerStates.push_back(std::move(state));
    }
  }
  for (const Ref<CurrencyStat>& stat : Injection::Need<CurrencyManager>().GetCurrencies()) {
    stat->changeCallback.add(*this, [this](StatValue& changed, float before, float now) {
      onCurrencyChanged(static_cast<CurrencyStat&>(changed), before, now);
    });
  }
}

// One that would begin later, since the clock was put back.
static bool beginsNow(TimerState& state, DateTime now) {
  // With a start at 15:00 and the clock now at 14:00, elapsed time would be minus one hour and the
  // timer would last an hour too long. Counting from 14:00 limits the wait to its normal length.
  if (state.lastExecutionTime <= now) return false;
  Log::MessageRelease("The timer " + state.definition().m_Id + " was started in the future, restarting.");
  state.lastExecutionTime = now;
  return true;
}

// Defined here because the header, whose GetTimerState template calls it, only declares
// TimerDefinition.
bool TimersManager::isOfRow(const TimerState& state, const Guid& definitionGuid) {
  return state.definition().guid() == definitionGuid;
}

// The refills are there already; others begin again and take over what was saved of them.
void TimersManager::loadTimers() {
  // A list of its own is needed: StartTimer saves within the loop, at a time when m_allTimerStates
  // still lacks the timers further down. The save after the loop writes the complete list.
  const std::vector<Ref<TimerStateDto>> saved = Injection::Need<PlayerModel>().timers.GetAllTimersStates();
  for (const Ref<TimerStateDto>& dto : saved) {
    if (auto* known = GetTimerState<TimerState>(dto->m_timerGuid)) {
      known->FromDto(*dto);
    } else if (dto->m_isRunning && CMSService::IsRunning()) {
      auto* row = dynamic_cast<TimerDefinition*>(CMSService::SharedRegistry().GetItem(dto->m_timerGuid));
      // StartTimer gives a fresh start time and instance id; FromDto then puts the saved ones in
      // their place, so that the timer goes on rather than beginning again.
      if (TimerState* state = row ? StartTimer(*row) : nullptr) {
        state->FromDto(*dto);
        beginsNow(*state, GetServerPreferredNow());
      }
    }
  }
  if (!saved.empty()) save();
}

// Whether a refill has to run with what the player has now.
static bool shouldRun(const TimerState& state) {
  // Judges by the value alone, where triggerOf judges by a change. The maximum is asked before the
  // minimum, and stopping before starting. With a maximum of 100, a start on DroppedFromMax and a
  // stop on RoseToMax, 40 gives true and 100 gives false. What neither limit decides doesn't run.
  const RechargeTimerDefinition* definition = rechargeOf(state);
  const CurrencyStat* stat = findStat(state.currencyId());
  if (!definition || !stat) return false;
  const auto starts = [&](StatTimerTriggerType trigger) { return definition->m_startTrigger == trigger; };
  const auto stops = [&](StatTimerTriggerType trigger) { return definition->m_stopTrigger == trigger; };
  const StatConfig& config = stat->config();
  const float value = stat->GetValue();
  if (config.m_hasMax.GetInContext()) {
    const bool full = value >= config.m_maxValue.GetInContext();
    if (stops(full ? StatTimerTriggerType::RoseToMax : StatTimerTriggerType::DroppedFromMax)) return false;
    if (starts(full ? StatTimerTriggerType::RoseToMax : StatTimerTriggerType::DroppedFromMax)) return true;
  }
  if (!config.m_hasMin.GetInContext()) return false;
  const bool isEmpty = value <= config.m_minValue.GetInContext();
  if (stops(isEmpty ? StatTimerTriggerType::DroppedToMin : StatTimerTriggerType::RoseFromMin)) return false;
  return starts(isEmpty ? StatTimerTriggerType::DroppedToMin : StatTimerTriggerType::RoseFromMin);
}

void TimersManager::startOrStopRechargeTimers() {
  const std::vector<Ref<TimerState>> states = m_allTimerStates;
  for (const Ref<TimerState>& state : states) {
    // Timers that already are as they should be are left alone, since setRunning would begin their
    // period anew and lose the time already waited.
    if (!rechargeOf(*state) || shouldRun(*state) == state->isRunning) continue;
    setRunning(*state, !state->isRunning);
    save();
    onTimerStateChange.raise(*state);
  }
}

void TimersManager::endTimersThatRanOut() {
  std::vector<Ref<TimerState>> ended;
  // Refills and the tip jar don't end by time and stay. The rest are taken out and saved before
  // any event is raised, so listeners find a list without them.
  std::erase_if(m_allTimerStates, [&](const Ref<TimerState>& state) {
    if (rechargeOf(*state) || isTipJar(*state) || state->GetRemainingTime() > TimeSpan()) return false;
    ended.push_back(state);
    return true;
  });
  if (ended.empty()) return;
  for (const Ref<TimerState>& state : ended) state->isRunning = false;
  save();
  for (const Ref<TimerState>& state : ended) {
    onTimerStop.raise(*state);
    onTimerStateChange.raise(*state);
  }
}

void TimersManager::UnsubscribeFromEvents() {
  onTick.clear();
  onTimerStart.clear();
  onTimerStop.clear();
  onTimerStateChange.clear();
}

// Nothing is saved here, so the save keeps the timers as running. The flag is cleared for those
// who still hold a state.
void TimersManager::Destroy() {
  if (m_tickTimer) m_tickTimer->Dispose();
  for (const Ref<TimerState>& state : m_allTimerStates) state->isRunning = false;
  m_allTimerStates.clear();
}

// The answer can change from the device's clock to the server's while timers run, and so jump
// backwards; beginsNow catches starts that then lie in the future.
DateTime TimersManager::GetServerPreferredNow() const {
  if (m_useServerTime) {
    const IServerTimeService* service = IServiceManager::Find<IServerTimeService>();
    if (const auto serverTime = service ? service->GetServerTime() : std::nullopt) return *serverTime;
  }
  return TimeUtil::deviceTime();
}

void TimersManager::tick() {
  // A listener may let go of the manager during the tick; this reference keeps it alive until the
  // end.
  const Ref<TimersManager> kept(this);
  Refill();
  const std::vector<Ref<TimerState>> states = m_allTimerStates;
  for (const Ref<TimerState>& state : states) {
    if (rechargeOf(*state) || isTipJar(*state)) continue;
    // Remaining time is cut off at zero, so comparing for equality also finds timers long overdue.
    // One that a listener has removed meanwhile is still in the copy, but RemoveTimer ignores it.
    if (!state->isRunning || state->GetRemainingTime() == TimeSpan()) RemoveTimer(*state);
  }
  evaluateTimedConditions();
  onTick.raise();
}

void TimersManager::Refill() {
  // The flag is set before the check runs. If a listener calls VerifyStatTimers during it, that
  // request survives and the next refill looks again.
  if (!std::exchange(m_hasVerifiedStatTimers, true)) startOrStopRechargeTimers();
  const DateTime now = GetServerPreferredNow();
  const std::vector<Ref<TimerState>> states = m_allTimerStates;  // what is full may start and end timers
  for (const Ref<TimerState>& state : states) {
    if (rechargeOf(*state)) recharge(*state, now);
  }
}

void TimersManager::recharge(TimerState& state, DateTime now) {
  const RechargeTimerDefinition& definition = *rechargeOf(state);
  if (!state.isRunning) return;
  if (beginsNow(state, now)) return save();
  // Only counted periods are used up. If 300 seconds have passed and two periods of 120 are
  // counted, the start moves on by 240, and the other 60 count towards the next period.
  const TimeSpan elapsed = now - state.lastExecutionTime;
  const int64_t periods = definition.CountPeriods(elapsed);
  const Ref<CurrencyStat> stat(findStat(state.currencyId()));
  if (periods < 1 || !stat) return;

  // First: who hears of it may give the player something, and what is given refills before.
  state.lastExecutionTime =
      state.lastExecutionTime + TimeSpan::fromSeconds(double(periods) * state.time().totalSeconds());
  const float oldValue = stat->GetValue();
  // Where this fills the currency up, it stops the timer as well.
  stat->AddToValue(definition.m_rechargeValue * float(periods), false);
  // The new value is read back from the currency, so the event tells what it holds after its own
  // callbacks have run.
  Injection::Need<EventDispatcher>().Dispatch(
      GameEvents::CurrencyTimerRecharged{{}, &state, oldValue, stat->GetValue()});
  save();
}

// Which of the triggers in content a change pulls.
static StatTimerTriggerType triggerOf(const StatConfig& config, float before, float now) {
  // Crossing the maximum takes precedence over crossing the minimum, which is only looked at while
  // the trigger is still a plain Rise or Drop. With limits 0 and 100, 100 to 90 is DroppedFromMax,
  // 0 to 5 is RoseFromMin and 0 to 100 is RoseToMax. From 120 to 110 is a plain Drop, as the value
  // stays above the maximum.
  StatTimerTriggerType trigger = before > now ? StatTimerTriggerType::Drop : StatTimerTriggerType::Rise;
  if (config.m_hasMax.GetInContext()) {
    const float max = config.m_maxValue.GetInContext();
    if (now < max && max <= before) trigger = StatTimerTriggerType::DroppedFromMax;
    if (before < max && max <= now) trigger = StatTimerTriggerType::RoseToMax;
  }
  if (config.m_hasMin.GetInContext()) {
    const float min = config.m_minValue.GetInContext();
    if (trigger == StatTimerTriggerType::Rise && before <= min && min < now) {
      return StatTimerTriggerType::RoseFromMin;
    }
    if (trigger == StatTimerTriggerType::Drop && now <= min && min < before) {
      return StatTimerTriggerType::DroppedToMin;
    }
  }
  return trigger;
}

void TimersManager::onCurrencyChanged(CurrencyStat& stat, float oldValue, float newValue) {
  // Values that are about equal have to go here, because triggerOf would call an unchanged one a
  // Rise.
  if (stat.WasOffsetSet() || approximately(oldValue, newValue)) return;
  const StatTimerTriggerType trigger = triggerOf(stat.config(), oldValue, newValue);
  const std::vector<Ref<TimerState>> states = m_allTimerStates;
  for (const Ref<TimerState>& state : states) {
    const RechargeTimerDefinition* definition = rechargeOf(*state);
    if (!definition || state->currencyId() != stat.id) continue;
    // A start sets the period back to its beginning even if the timer runs. With DroppedFromMax,
    // going from 100 to 90 starts it and from 90 to 80 leaves it alone. If a row names the same
    // trigger twice, the stop comes last and wins.
    if (definition->m_startTrigger == trigger) setRunning(*state, true);
    if (definition->m_stopTrigger == trigger) setRunning(*state, false);
    if (definition->m_startTrigger != trigger && definition->m_stopTrigger != trigger) continue;
    save();
    onTimerStateChange.raise(*state);
  }
}

// Stopping leaves both times as they were; the next start overwrites them, so a part of a period
// doesn't carry over.
void TimersManager::setRunning(TimerState& state, bool isRunning) {
  state.isRunning = isRunning;
  if (isRunning) state.startTime = state.lastExecutionTime = GetServerPreferredNow();
  (isRunning ? onTimerStart : onTimerStop).raise(state);
}

TimerState* TimersManager::StartTimer(TimerDefinition& definition) {
  const Ref<TimerState> state = createState(definition, *this);
  if (!state) {
    Log::Error("Unable to start timer from " + definition.m_Id + " as it doesn't have a mapped TimerState.");
    return nullptr;
  }
  // Uniqueness goes by the kind of row, not by the row itself: another row of the same kind
  // changes the existing timer, and the state made above is dropped.
  if (dynamic_cast<const IUniqueTimer*>(&definition)) {
    for (const Ref<TimerState>& other : m_allTimerStates) {
      if (&other->definition().recordType() == &definition.recordType())
        return startAgain(definition, *other);
    }
  }
  // The timer is in the list and has its id before setRunning raises onTimerStart, so a listener
  // can already find it.
  m_allTimerStates.push_back(state);
  state->instanceId = Guid::unique();
  setRunning(*state, true);
  onTimerStateChange.raise(*state);
  save();
  return state.get();
}

TimerState* TimersManager::startAgain(TimerDefinition& definition, TimerState& state) {
  const TimeSpan more = definition.GetTime();
  const TimeSpan remaining = state.isRunning ? state.GetRemainingTime() : TimeSpan();
  const bool isAdded = dynamic_cast<const IUniqueTimer&>(definition).overwrite() == TimerOverwriteMode::Add;
  // Say 10 minutes are left of 30 and the new row gives 60. Adding makes the length 90 with the
  // start unchanged, so 70 are left. Otherwise the timer begins anew with 60. Had 80 been left, it
  // would keep them, since a shorter row takes nothing away.
  if (isAdded && remaining > TimeSpan()) {
    state.setTime(state.time() + more);
  } else if (remaining < more) {
    state.setTime(more);
    state.lastExecutionTime = GetServerPreferredNow();
    state.instanceId = Guid::unique();
    state.setDefinition(definition);
  }
  state.isRunning = true;
  const Ref<TimerState> kept(&state);
  // Only this event tells of a repeated start; onTimerStart is not raised here.
  onTimerStateChange.raise(state);
  save();
  return &state;
}

void TimersManager::RemoveTimer(TimerState& removed) {
  // The list may hold the last reference, and the state is still needed for the events after it is
  // erased.
  const Ref<TimerState> state(&removed);
  if (std::erase(m_allTimerStates, state) == 0) return;
  if (state->isRunning) setRunning(*state, false);
  onTimerStateChange.raise(*state);
  save();
}

TimerState* TimersManager::GetPriorityTimerForCurrency(CurrencyId currency) const {
  TimerState* first = nullptr;
  // A running timer counts 2 and one that isn't a refill counts 1: running unlimited energy gets
  // 3, a running refill 2, stopped unlimited energy 1 and a stopped refill 0. Between equals the
  // earlier in the list stays.
  const auto rank = [](const TimerState& state) { return state.isRunning * 2 + !rechargeOf(state); };
  for (const Ref<TimerState>& state : m_allTimerStates) {
    if (state->currencyId() == currency && (!first || rank(*state) > rank(*first))) first = state.get();
  }
  return first;
}

bool TimersManager::IsUnlimited(CurrencyId currency) const {
  // It is enough to look at the first in rank, as a running unlimited timer outranks every refill.
  // No timer at all gives null, and so false.
  const auto* timer = dynamic_cast<const EnergyUnlimitedTimerState*>(GetPriorityTimerForCurrency(currency));
  return timer && timer->isRunning;
}

void TimersManager::save() {
  PlayerModel& player = Injection::Need<PlayerModel>();
  std::vector<Ref<TimerStateDto>> dtos;
  // Stopped refills are written too. A timer that has left the list is gone from the save with
  // this call, so removal needs no step of its own.
  for (const Ref<TimerState>& state : m_allTimerStates) dtos.push_back(state->ToDto());
  player.timers.SetAllTimerStates(std::move(dtos));
}

}  // namespace mirrowen
