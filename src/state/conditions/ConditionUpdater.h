#pragma once

#include <optional>
#include <vector>

#include "engine/Event.h"
#include "engine/Time.h"
#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Something whose state depends on conditions in content, such as an offer or an area of the map. The
// interfaces below say which changes of the game make it look at them again.
class IConditionUpdater {
 public:
  virtual void EvaluateConditions() = 0;

 protected:
  ~IConditionUpdater() = default;
};

// Every second.
class ITimedConditionUpdater : public virtual IConditionUpdater {
 public:
  // How long a change of the scheduled date may wait, for those who have one too.
  virtual TimeSpan ConditionUpdateInterval() const = 0;
};

// When its date changes.
class ITimeScheduleConditionUpdater : public virtual IConditionUpdater {
 public:
  virtual std::optional<DateTime> NextScheduledDate() const = 0;
  Event<> onScheduledDateChanged;
};

class IProgressionConditionUpdater : public virtual IConditionUpdater {};
class ICurrencyConditionUpdater : public virtual IConditionUpdater {};
class IFeatureFlagConditionUpdater : public virtual IConditionUpdater {};
class ILiveOpConditionUpdater : public virtual IConditionUpdater {};
class IEndOfContentConditionUpdater : public virtual IConditionUpdater {};
class IPurchaseConditionUpdater : public virtual IConditionUpdater {};
class IScheduleConditionUpdater : public virtual IConditionUpdater {};

class IAllEventConditionUpdater : public IPurchaseConditionUpdater,
                                  public IScheduleConditionUpdater,
                                  public IProgressionConditionUpdater,
                                  public ICurrencyConditionUpdater,
                                  public IFeatureFlagConditionUpdater,
                                  public ILiveOpConditionUpdater,
                                  public IEndOfContentConditionUpdater {};

class IAllScheduleConditionUpdater : public IAllEventConditionUpdater, public ITimedConditionUpdater {};

// Lets everything that depends on conditions look at them again when the game has changed. Updaters register
// once; whoever changes the game asks for the kind of change. What is asked for during a pass runs after it,
// once for each kind. Lives in the meta game's context, from one reload to the next.
class ConditionUpdater : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Evaluates the updater at once, too. An updater must be an Object; it may go without a word.
  void AddConditionUpdater(IConditionUpdater* updater);
  void RemoveConditionUpdater(IConditionUpdater& updater);
  void RemoveAllConditionUpdaters();

  void EvaluateAll() { evaluateList(Types::All); }
  void EvaluateTimedUpdaters() { evaluateList(Types::TimeInterval); }
  void EvaluateProgressionChange() { evaluateList(Types::Progression); }
  void EvaluateCurrencyUpdaters() { evaluateList(Types::Currency); }
  void EvaluateFeatureFlagUpdaters() { evaluateList(Types::FeatureFlag); }
  void EvaluateLiveOpUpdaters() { evaluateList(Types::LiveOp); }
  void EvaluateEndOfContentUpdaters() { evaluateList(Types::EndOfContent); }
  void EvaluatePurchaseUpdaters() { evaluateList(Types::Purchase); }
  void EvaluateScheduleUpdaters() { evaluateList(Types::Schedule); }

 private:
  enum class Types {
    All,
    TimeInterval,
    Progression,
    Currency,
    FeatureFlag,
    LiveOp,
    EndOfContent,
    Purchase,
    Schedule
  };

  static bool concerns(IConditionUpdater& updater, Types change);
  void evaluateList(Types change);
  void runPass(Types change);
  void evaluate(IConditionUpdater& updater, bool mayWait);

  struct Registration {
    Weak<IConditionUpdater> updater;
    DateTime lastEvaluated;
  };
  std::vector<Registration>::iterator find(const IConditionUpdater& updater);

  std::vector<Registration> m_allConditionUpdaters;
  std::vector<Types> m_evaluationQueue;
  bool m_isEvaluating = false;
};

}  // namespace mirrowen
