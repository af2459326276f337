#pragma once

#include <vector>

#include "content/data/liveops/IContentGateProvider.h"
#include "economy/RewardModifierManager.h"
#include "foundation/EventDispatcher.h"
#include "foundation/IManager.h"

namespace mirrowen {

class AbstractStoryProgressionNode;

// On the meta game's bus.
struct EndOfContentGateUpdated : IEvent {};
struct EndOfContentActivated : IEvent {};
struct EndOfContentDeactivated : IEvent {};

// Knows how far the story may be played, and when the player has seen all there is: then orders pay more, and
// the game offers something else to do. Live events can hold the story back, or let it go on.
class EndOfContentManager final : public IManager, public IRewardModifierProvider {
 public:
  static constexpr InjectionContext Context = InjectionContext::Meta;

  void Initialize() override;
  void UnsubscribeFromEvents() override;

  // Days from this one on wait. Without a manager there is no gate and no end.
  static int32_t StoryContentGate();
  static bool IsAtEndOfContent();
  // At the end, or on the last day that may be played.
  static bool IsAtEndOfContentDay();

  Event<> onEndOfContentChange;
  Event<> onContentGateChanged;

  // It counts for as long as it is there, or until it is taken away.
  void RegisterContentGateProvider(IContentGateProvider& provider);
  void RemoveContentGateProvider(const IContentGateProvider& provider);
  // That of the live events alone; -1 while there was none.
  int32_t liveOpContentGate() const { return m_liveOpContentGate; }
  // After one of the providers has changed its mind.
  void Evaluate();

  std::vector<RewardModifierDefinition*> GetRewardModifiers() const override;

 private:
  AbstractStoryProgressionNode* storyNode() const;
  void evaluateContentGate();
  bool requiresEvaluation() const;
  void evaluateEndOfContent();

  std::vector<Weak<IContentGateProvider>> m_gateProviders;
  int32_t m_currentContentGate = INT32_MAX;
  int32_t m_liveOpContentGate = -1;  // the last one that there was
  bool m_isAtContentEnd = false;
  bool m_isOnEndOfContentDay = false;
};

}  // namespace mirrowen
