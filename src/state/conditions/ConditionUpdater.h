#pragma once

#include <functional>
#include <vector>

#include "foundation/Engine.h"
#include "foundation/InjectionContext.h"

namespace mirrowen {

// Lets everything that depends on conditions in content, such as an offer or an area of the map, look at them
// again when the game has changed. Who depends on them registers once and says which changes concern him;
// whoever changes the game says what has changed. What is told during a pass runs after it, once for each
// kind. Lives in the meta game's context, from one reload to the next.
class ConditionUpdater : public Object {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  // Flags.
  enum Types : uint32_t {
    TimeInterval = 1,  // every second
    Progression = 2,
    Currency = 4,
    FeatureFlag = 8,
    LiveOp = 16,
    EndOfContent = 32,
    Purchase = 64,
    Schedule = 128,
    AllEvents = 254,  // all but the time
    All = 255,
  };
  friend constexpr Types operator|(Types a, Types b) { return Types(uint32_t(a) | uint32_t(b)); }

  // Evaluates at once, and then after each of these changes, for as long as the owner is there. An owner
  // registers once.
  void AddConditionUpdater(const Object& owner, Types changes, std::function<void()> evaluate);
  void RemoveConditionUpdater(const Object& owner);
  void RemoveAllConditionUpdaters();
  // Ends it: from here on nobody registers, and nothing is evaluated.
  void Dispose();

  void EvaluateAll() { evaluateList(All); }
  void EvaluateTimedUpdaters() { evaluateList(TimeInterval); }
  void EvaluateProgressionChange() { evaluateList(Progression); }
  void EvaluateCurrencyUpdaters() { evaluateList(Currency); }
  void EvaluateFeatureFlagUpdaters() { evaluateList(FeatureFlag); }
  void EvaluateLiveOpUpdaters() { evaluateList(LiveOp); }
  void EvaluateEndOfContentUpdaters() { evaluateList(EndOfContent); }
  void EvaluatePurchaseUpdaters() { evaluateList(Purchase); }
  void EvaluateScheduleUpdaters() { evaluateList(Schedule); }

 private:
  struct Updater : Object {
    Weak<const Object> owner;  // null once it was removed
    Types changes;
    std::function<void()> evaluate;
  };

  void evaluateList(Types change);
  void runPass(Types change);

  std::vector<Ref<Updater>> m_allConditionUpdaters;
  std::vector<Types> m_evaluationQueue;
  bool m_isEvaluating = false;
  bool m_isDisposed = false;
};

}  // namespace mirrowen
