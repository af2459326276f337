#pragma once

#include <string_view>
#include <vector>

#include "content/framework/CmsId.h"
#include "foundation/Injection.h"

namespace mirrowen {

class HintDefinition;
class LiveOpEventId;
class TutorialDefinition;

enum class TutorialFreePurchaseId : int32_t;

// In the meta game's context.
class ITutorialManager {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  virtual bool IsTutorialCompleted(const CmsId& tutorial) const = 0;
  // The player has done by himself what the tutorial would have shown.
  virtual void SetTutorialCompleted(const CmsId& /*tutorial*/) {}
  // Whether there are lessons at all.
  virtual bool isEnabled() const { return false; }
  virtual bool hasActiveTutorial() const { return false; }
  // One runs, and another follows that the player doesn't know yet.
  virtual bool hasActiveTutorialChain() const { return false; }
  // Some lessons want no event to begin, go on or come up, but for those that they allow.
  virtual bool IsBlockingLiveOps() const { return false; }
  virtual bool IsLiveOpAllowed(const LiveOpEventId*) const { return true; }
  // It is allowed, and no lesson runs that is about another one.
  virtual bool MayShowLiveOp(const LiveOpEventId* event) const { return IsLiveOpAllowed(event); }
  // It waits for nothing else any more. Does nothing for one that was learnt.
  virtual void RequestTutorial(std::string_view /*identifier*/) {}
  // The player may have this for nothing now, to try it out.
  virtual bool IsFreePurchase(TutorialFreePurchaseId) const { return false; }
  // What was offered and not taken stays free, until it is taken.
  virtual void KeepFreePurchase(TutorialFreePurchaseId) {}
  virtual void TakeFreePurchase(TutorialFreePurchaseId) {}
  // Points at something until the hint is hidden. False while a tutorial runs.
  virtual bool ShowHint(HintDefinition&) { return false; }
  virtual void HideHint() {}

 protected:
  ~ITutorialManager() = default;
};

// Whether the player is being taught something. Not in tests without lessons.
inline bool isLessonOn() {
  const auto* lessons = Injection::Get<ITutorialManager>();
  return lessons && lessons->hasActiveTutorial();
}

// A manager whose room has lessons of its own. It is asked all the time: it names those that may come now,
// and nobody has to hear of changes. Lessons that the player has had, and nulls, do no harm.
class ITutorialProvider {
 public:
  virtual std::vector<TutorialDefinition*> GetTutorials() const = 0;

 protected:
  ~ITutorialProvider() = default;
};

}  // namespace mirrowen
