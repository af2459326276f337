#pragma once

#include <functional>

#include "content/data/rewards/RewardItem.h"
#include "engine/TypeName.h"
#include "engine/assets/Template.h"
#include "liveops/AbstractLiveOpPhase.h"
#include "liveops/ILiveOpEvent.h"
#include "ui/localisation/EngineLocTextReference.h"
#include "ui/popups/DefaultSoundsPopupBase.h"
#include "ui/popups/ShowPopupQueueItem.h"
#include "ui/widgets/OpenSkinnedPopupBaseButton.h"

namespace mirrowen {

class LiveOpsTimer;
class LocTextField;
class MergerRewardUISequenceQueue;
class RewardsPanel;

// The popup of a phase of an event: its name, what its people say, and how long it still takes. The event's
// skin says which template it is. Once it has been seen, the phase knows.
class AbstractLiveOpPhasePopup : public DefaultSoundsPopupBase, public ISkinPrefab {
 public:
  static const ComponentType Type;

  // Before it is shown.
  void Initialise(AbstractLiveOpPhase& phase);
  const SkinObjectDefinition* skin() const override;
  // To where the event is played, as long as it is on.
  void OnStartSellingButton();

  Weak<Label> m_title, m_characterText;
  Weak<SceneObject> m_speechBubble;  // around the text, where there is one
  Weak<LiveOpsTimer> m_timer;

 protected:
  virtual void OnInitialise() {}
  void DoCompleteShow() override;
  void DoCompleteClose() override;
  void say(const std::string& text);
  void sayGoodbye();
  // From here on the phase doesn't show it by itself again.
  virtual void markAsSeen();
  // What the event's content has to say when so much is done, from 0 to 1.
  void sayProgress(float progress);

  // What the popup shows of its event. Null, with an error for the author, where the event doesn't have it.
  template <class T>
  T* needFeature() const {
    T* feature = m_phase->liveOpEvent().TryGetFeatureProcessor<T>();
    if (!feature) reportMissing(className(typeid(T)));
    return feature;
  }

  // For reports: which kind it is, and why it is there.
  struct Visit {
    const char* kind;
    const char* reason = "default";
  };
  virtual Visit visit() const { return {"run"}; }

  Weak<AbstractLiveOpPhase> m_phase;

 private:
  void reportMissing(const std::string& feature) const;
};

// The event is announced, or it begins.
class LiveOpForeshadowingPopup : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"fore"}; }
};

class LiveOpsStartPopup final : public LiveOpForeshadowingPopup {
 public:
  static const ComponentType Type;
  // Goes on with the popup of the running phase.
  bool m_openRunningPhasePopup = false;

 protected:
  Visit visit() const override { return {"start", "auto"}; }
  void DoCompleteClose() override;
};

// The event is on: whoever hosts it says how it goes.
class LiveOpsRunningPopup : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

  virtual void SetHasJustCompletedGoal();

 protected:
  void OnInitialise() override;
};

// Rewards that the player has already fly to him from here.
class LiveOpRewardsPopup : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;
  using Flights = std::vector<Ref<MergerRewardUISequenceQueue>>;

  void SetRewards(const Rewards& rewards, const Flights& flights);
  void OnReward() { Close(); }

  Weak<RewardsPanel> m_rewards;
};

// What he earned and didn't collect. The event says goodbye with it.
class LiveOpMissedRewardsPopup final : public LiveOpRewardsPopup {
 public:
  static const ComponentType Type;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"miss"}; }
};

// Of several events that have ended: their names, all that they still bring, and one goodbye.
class LiveOpFarewellsPopup final : public LiveOpRewardsPopup {
 public:
  static const ComponentType Type;

  void SetFarewells(const std::string& words, const Flights& flights);

  // What is said with something in the hands, and without.
  Weak<SceneObject> m_gifts, m_goodbye;
  Weak<LocTextField> m_buttonText;
  EngineLocTextReference m_farewellText;  // when there is nothing to take
};

class LiveOpsCompletedPopup final : public AbstractLiveOpPhasePopup {
 public:
  static const ComponentType Type;

 protected:
  void OnInitialise() override;
  Visit visit() const override { return {"post", "visit"}; }
};

// The step that shows a phase's popup, until it is closed.
template <class T>
Ref<AbstractQueueItem> makePhasePopupItem(AbstractLiveOpPhase& phase,
                                          std::function<void(T&)> setUp = {},
                                          AutoUnloadRule unloadRule = AutoUnloadRule::UnloadOnClose) {
  const auto tell = [setUp = std::move(setUp)](T& popup, AbstractLiveOpPhase& phase) {
    popup.Initialise(phase);
    if (setUp) setUp(popup);
  };
  return make<ShowPopupQueueItem<T>>(phase.phasePopup(), about(phase, tell), unloadRule);
}

}  // namespace mirrowen
