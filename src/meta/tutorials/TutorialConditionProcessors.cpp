/*
 * Decides when the condition of a tutorial step is met. One table, built on first use, maps
 * condition types to processors: Happened counts events from its creation on, Holds puts its
 * question afresh at each poll, and Clicked, DelayTime and PopupOpen have their own ways. Clicked
 * and DelayTime add up the seconds given to IsMet, so a poll is not free of effect. A processor
 * must exist before the player acts, since earlier events aren't counted.
 */
#include <algorithm>

#include "board/GameEvents.h"
#include "board/grid/GridEvents.h"
#include "board/hud/MergerUIGoalsController.h"
#include "board/rules/ConsumeSystems.h"
#include "board/rules/DropSystems.h"
#include "board/rules/GameplayEvents.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/tutorials/TutorialConditions.h"
#include "content/framework/KindsOf.h"
#include "economy/CurrencyManager.h"
#include "economy/RewardEvents.h"
#include "engine/canvas/Button.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "meta/MetaUpdateExecutor.h"
#include "meta/cutscenes/CutsceneQueueItem.h"
#include "meta/cutscenes/CutsceneRunner.h"
#include "meta/map/MapUpgradeSelectionRunner.h"
#include "meta/popups/NotificationPermissionsPopupHandler.h"
#include "meta/story/ProgressionHandlingTask.h"
#include "meta/story/ProgressionManager.h"
#include "meta/tutorials/TutorialObjectHandler.h"
#include "meta/tutorials/TutorialObjectReferenceUtil.h"
#include "meta/tutorials/TutorialProcessors.h"
#include "meta/tutorials/TutorialState.h"
#include "meta/tutorials/TutorialTriggers.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {
namespace {

// Something has happened so many times since the step began.
template <class Event, InjectionContext context = InjectionContext::Meta>
class Happened final : public TutorialConditionProcessor {
 public:
  // A configured count of 0 or less is raised to 1. Without a dispatcher in this context nothing
  // is subtracted, and the condition stays unmet.
  explicit Happened(int32_t times = 1) : m_left(std::max(1, times)) {
    if (auto* bus = Injection::Get<EventDispatcher>(context)) {
      bus->Add<Event>(*this, [this](const Event&) { --m_left; });
    }
  }
  // Events go on counting down after the goal: with 2 wanted and 3 seen m_left is -1, so a test
  // for exactly 0 would fail.
  bool IsMet(float) override { return m_left <= 0; }

 private:
  int32_t m_left;
};

// One that a lesson has asked for begins only with the next step of the story's queue.
bool isCutsceneComing() {
  const auto* progress = Injection::Get<ProgressionHandlingQueue>();
  const auto isScene = [](const auto& item) { return dynamic_cast<CutsceneQueueItem*>(item.get()); };
  // A running cutscene and a queued one both count; without a story queue only the running one
  // can.
  return Injection::Need<MetaUpdateExecutor>().HasExecutors<CutsceneRunner>() ||
         (progress && std::ranges::any_of(progress->GetItems(), isScene));
}

// Something is so now.
class Holds final : public TutorialConditionProcessor {
 public:
  // The question is kept and put again at each poll, so whatever it captures must live as long as
  // this object.
  explicit Holds(std::function<bool()> ask, bool needsInput = false)
      : m_ask(std::move(ask)), m_needsInput(needsInput) {}
  bool IsMet(float) override { return m_ask(); }
  bool needsInput() const override { return m_needsInput; }

 private:
  const std::function<bool()> m_ask;
  const bool m_needsInput;
};

// The button may come a little later than the step. Without any, the lesson would wait for ever.
class Clicked final : public TutorialConditionProcessor {
 public:
  Clicked(const TutorialConditionClicked& condition, TutorialState& tutorial)
      : m_tutorial(tutorial), m_objectKey(condition.m_objectKey), m_buttonPath(condition.m_buttonPath) {
    // Looks at once, so that a tap before the first poll is counted.
    lookForButton();
  }
  bool IsMet(float seconds) override {
    // Comes first: a tap counts even if its button has vanished since.
    if (m_isClicked) return true;
    constexpr float patience = 4;
    if (!m_button) lookForButton();
    // The missing time starts again from 0 whenever a button is there. Polled every 0.5 seconds
    // without one, it stands at 4 after eight polls, which is not yet over the limit; the ninth
    // gives up.
    m_missingTime = m_button ? 0 : m_missingTime + seconds;
    if (m_missingTime > patience) m_tutorial.GiveUp("there is nothing to tap at " + m_objectKey);
    return false;
  }
  const std::string* clickedObject() const override { return &m_objectKey; }
  const std::string& buttonPath() const override { return m_buttonPath; }

 private:
  // Called only while m_button is empty, so the button it holds isn't subscribed to twice; one
  // that replaces a destroyed button gets its own subscription.
  void lookForButton() {
    const ITutorialObjectHandler* object = m_tutorial.FindTutorialObject(m_objectKey);
    m_button = object ? object->GetButton(m_buttonPath) : nullptr;
    if (m_button) m_button->clicked.add(*this, [this] { m_isClicked = true; });
  }

  TutorialState& m_tutorial;  // owns it
  const std::string m_objectKey, m_buttonPath;
  Weak<Button> m_button;
  float m_missingTime = 0;
  bool m_isClicked = false;
};

class DelayTime final : public TutorialConditionProcessor {
 public:
  explicit DelayTime(float seconds) : m_left(seconds) {}
  // Each call uses up time. A delay of 1 second polled every 0.5 goes 0.5, 0, -0.5 and is met at
  // the third poll, since 0 is not below 0.
  bool IsMet(float seconds) override { return (m_left -= seconds) < 0; }
  bool isPatience() const override { return true; }

 private:
  float m_left;
};

class PopupOpen final : public TutorialConditionProcessor {
 public:
  explicit PopupOpen(std::string name) : m_name(std::move(name)) {}
  bool IsMet(float) override {
    return std::ranges::any_of(Injection::Need<MoravelUIPopupController>().GetActivePopups(),
                               [this](const Ref<PopupInstance>& popup) {
                                 // The state is tested first, so the instance is only read from a
                                 // popup that is instanced.
                                 return popup->State() == PopupInstanceState::Instanced &&
                                        TutorialTriggers::IsNamed(popup->instance()->object(), m_name);
                               });
  }

 private:
  const std::string m_name;
};

// A new condition takes a line here, and its class where neither Happened nor Holds will do.
const auto& tutorialConditions() {
  static const auto kinds =
      KindsOf<TutorialConditionProcessor, const TutorialCondition, TutorialState&>()
          .Add<TutorialConditionMerge>([](const auto& condition, TutorialState&) {
            return make<Happened<GameEvents::ObjectsMerged>>(condition.m_mergeCount);
          })
          .Add<TutorialConditionActivate>([](const auto& condition, TutorialState&) {
            return make<Happened<ActivateEvent>>(condition.m_activationCount);
          })
          .Add<TutorialConditionRewardReceived>([](const auto& condition, TutorialState&) {
            return make<Happened<RewardAppliedEvent>>(condition.m_activationCount);
          })
          .Add<TutorialConditionConsume>([](const auto& condition, TutorialState&) {
            return make<Happened<ConsumeEvent>>(condition.m_activationCount);
          })
          .Add<TutorialConditionSelect>(
              [](const auto&, TutorialState&) { return make<Happened<GridSelectionEvent>>(); })
          .Add<TutorialConditionStoragePutItem>(
              [](const auto&, TutorialState&) { return make<Happened<InventoryPutEvent>>(); })
          .Add<TutorialConditionStorageRetrieveItem>(
              [](const auto&, TutorialState&) { return make<Happened<InventoryRetrieveEvent>>(); })
          .Add<TutorialConditionClicked, Clicked>()
          .Add<TutorialConditionDelayTime>(
              [](const auto& condition, TutorialState&) { return make<DelayTime>(condition.m_delayTime); })
          .Add<TutorialConditionPopupOpen>([](const auto& condition, TutorialState&) {
            return make<PopupOpen>(condition.m_optionalPopupName);
          })
          .Add<TutorialConditionUpgradeActivated>([](const auto&, TutorialState&) {
            return make<Happened<GameEvents::MetaUpgradeRunnerActivatedEvent>>();
          })
          .Add<TutorialConditionUpgradeConfirmed>([](const auto&, TutorialState&) {
            return make<Happened<GameEvents::MetaUpgradeRunnerCompleteEvent>>();
          })
          .Add<TutorialConditionNotificationsPopupCancelled>([](const auto&, TutorialState&) {
            // This event is awaited on the shell's dispatcher, not on the Meta one that Happened
            // takes by default.
            return make<Happened<NotificationsPopupCancelledEvent, InjectionContext::Shell>>();
          })
          .Add<TutorialConditionCustomerSitting>(
              [](const auto&, TutorialState&) { return make<Holds>([] { return true; }); })
          .Add<TutorialConditionIsAndroid>(
              [](const auto&, TutorialState&) { return make<Holds>([] { return true; }); })
          .Add<TutorialConditionNoCutscenes>([](const auto&, TutorialState&) {
            // The question is put anew at each poll, so a cutscene queued meanwhile keeps the step
            // waiting. This is the only Holds in the table that sets needsInput.
            return make<Holds>([] { return !isCutsceneComing(); }, true);
          })
          .Add<TutorialConditionBoardHasCustomer>([](const auto& condition, TutorialState&) {
            return make<Holds>([row = condition.m_referenceObject] {
              const MergerUIGoalsController* customers = TutorialTriggers::Customers();
              // No reference means that any active customer will do.
              if (!row.value()) return customers && customers->GetFirstActiveCustomer();
              // The context object is looked up at each poll, so one that appears later is found.
              const Object* target = TutorialObjectReferenceUtil::FindContextObject(row.value());
              return customers && target && customers->GetGoalItemForObject(target);
            });
          })
          .Add<TutorialConditionHoardedProgress>([](const auto& condition, TutorialState&) {
            const StoryProgressionTimeline* story =
                Injection::Need<ProgressionManager>().storyProgressionPath();
            const CurrencyStat* coins = CurrencyManager::Coins();
            // Strictly less: an amount of 3 is not met by a result of 3, but by 4. No story path
            // or no coins counts as not hoarded.
            const bool isHoarded =
                story && coins &&
                condition.m_amount < story->path().CalculateAvailableTasks(coins->GetValue());
            // Captures the result, not the question: the answer is settled when the condition is
            // made, and coins earned later don't change it.
            return make<Holds>([isHoarded] { return isHoarded; });
          })
          .Add<TutorialConditionNoPopUps>([](const auto&, TutorialState&) {
            return make<Holds>(
                [] { return !Injection::Need<MoravelUIPopupController>().HasAnyActivePopups(); });
          })
          .Add<TutorialConditionBoardIsFull>([](const auto&, TutorialState&) {
            return make<Holds>([] { return TutorialTriggers::IsBoardFull(); });
          })
          .Add<TutorialConditionBoardOpen>([](const auto& condition, TutorialState&) {
            return make<Holds>([board = condition.m_boardDefinition] {
              return TutorialTriggers::OpenBoard(board.value()) != nullptr;
            });
          })
          .Add<TutorialConditionObjectActivity>([](const auto& condition, TutorialState& tutorial) {
            // The tutorial outlives its conditions and so can be held by reference; key and flag
            // are copied.
            return make<Holds>([&tutorial, key = condition.m_objectKey, isWanted = condition.m_active] {
              const ITutorialObjectHandler* object = tutorial.FindTutorialObject(key);
              // An object that can't be found meets the condition, whichever activity is wanted,
              // so a missing one doesn't hold up the lesson.
              return !object || object->isShown() == isWanted;
            });
          });
  return kinds;
}

}  // namespace

bool IsTutorialConditionPlayed(const VeskItem& condition) { return tutorialConditions().Plays(condition); }

Ref<TutorialConditionProcessor> MakeTutorialCondition(TutorialState& tutorial,
                                                      const TutorialCondition& condition) {
  // An unknown type is logged, and Create is still asked.
  if (!IsTutorialConditionPlayed(condition))
    Log::Error("No lesson can wait for a " + std::string(condition.recordType().name));
  return tutorialConditions().Create(condition, tutorial);
}

}  // namespace mirrowen
