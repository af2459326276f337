/*
 * Drives the popup controller frame by frame on a test screen, with small templates written to a
 * temporary folder. Popups are asked for by the id of their template and may need frames to load,
 * so tests ask first and then call stack(), which lets frames pass and names what stands in a
 * layer. The input interceptor and the back button controller sit on the same screen object, so
 * that blocked input and presses of the back button can be followed too. Queue steps are not
 * handed the popup controller, so tests that run them map it in Injection first.
 */
#include <fstream>

#include "engine/Device.h"
#include "engine/Hash.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Image.h"
#include "store/IStoreProduct.h"
#include "support/Services.h"
#include "support/TemporaryFolder.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/LayerElementBehaviours.h"
#include "ui/framework/MoravelBackButtonController.h"
#include "ui/framework/MoravelUICameraEffectController.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UILayerDefinition.h"
#include "ui/input/MoravelUIInputInterceptorController.h"
#include "ui/popups/MoravelUIPopupController.h"
#include "ui/popups/ShowPopupQueueItem.h"

namespace mirrowen {
namespace {

class PopupControllerTest : public ScreenTest {
 protected:
  // The templates and the mapping of Assets are in place before anything can ask for a popup. The
  // controllers are already on the screen object when it is initialised; a test that adds another
  // later has to initialise that one itself.
  PopupControllerTest() {
    // Names of one letter keep the result of stack() short: a below b reads "ab".
    for (const char* name : {"a", "b", "c"}) {
      std::filesystem::create_directories(folder.path / "templates");
      std::ofstream(folder.path / "templates" / (std::string(name) + ".json"))
          << R"({"name": ")" << name << R"(", "PopupBase": {}, "Image": {}, "children": [
                {"name": "close", "Button": {"calls": [{"on": "/", "call": "Close"}]}}]})";
    }
    // This one loads like the others but has no PopupBase, so there is a template and yet no popup
    // in it.
    std::ofstream(folder.path / "templates" / "none.json") << R"({"name": "none", "Image": {}})";
    Injection::Map<Assets>(make<Assets>(*world, folder.path));
    interceptor = &screen->object().add<MoravelUIInputInterceptorController>();
    popups = &screen->object().add<MoravelUIPopupController>();
    back = &screen->object().add<MoravelBackButtonController>();
    screen->Initialize();
    screen->ShowAllLayers();
  }

  // The path goes without its extension: "a" stands for templates/a.json.
  static Guid source(const std::string& name) { return guidOfPath("templates/" + name); }
  // Such a popup keeps its instance after it has closed and can be shown again without being
  // loaded. Each call makes new parameters, so a test may change what it gets.
  static Ref<PopupParameters> kept() {
    auto parameters = make<PopupParameters>();
    parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
    return parameters;
  }
  // All popups in the layer, the lowest first.
  std::string stack(const UILayerDefinition& layer = DefaultLayers::Popups) {
    // Not a mere query: the ten frames let popups load, show and leave. What has to be seen in
    // between must be checked before this is called.
    frames(10);
    std::string names;
    for (const auto& popup : screen->GetLayer(layer)->GetElements()) names += popup->object().name;
    return names;
  }
  // Runs a step to its end, so it suits only popups that fail or close themselves. A step goes on
  // while its popup is open, hence the check that the layer is empty before the result is read.
  ExecutionQueueResult resultOfStep(const std::string& name, std::function<void(PopupBase&)> setUp = {}) {
    Injection::Map<MoravelUIPopupController>(Ref(popups));
    const auto step = make<ShowPopupQueueItem<PopupBase>>(source(name), std::move(setUp));
    step->Start();
    EXPECT_EQ(stack(), "");
    return step->result();
  }
  bool isBlocked() const { return interceptor->interceptorInstance().isShown(); }

  TemporaryFolder folder;
  // These point at components of the screen object and are set once, in the constructor.
  MoravelUIInputInterceptorController* interceptor;
  MoravelUIPopupController* popups;
  MoravelBackButtonController* back;
};

TEST_F(PopupControllerTest, LoadsShowsStacksAndForgets) {
  const auto a = popups->ShowPopup(source("a"));
  // The template is not loaded yet. Input is blocked from the request on, so that no tap gets in
  // between, and is free again once the popup is up.
  EXPECT_TRUE(isBlocked());
  EXPECT_EQ(stack(), "a");
  EXPECT_FALSE(isBlocked());
  const auto b = popups->ShowPopup(source("b"));
  EXPECT_EQ(stack(), "ab");
  EXPECT_EQ(popups->GetTopActivePopup(), b);
  // A covered popup is hidden but not closed. It stays in the layer, which is why stack() still
  // names it.
  EXPECT_EQ(a->instance()->state(), UiShowHideState::Hidden);
  // One in a layer further up stands alone there, and is on top nevertheless.
  const auto above = kept();
  above->LayerDefinition = &DefaultLayers::SystemPopups;
  const auto c = popups->ShowPopup(source("c"), above);
  EXPECT_EQ(stack(DefaultLayers::SystemPopups), "c");
  EXPECT_EQ(popups->GetTopActivePopup(), c);
  c->instance()->Close();

  b->instance()->Close();
  EXPECT_EQ(stack(), "a");
  EXPECT_EQ(a->instance()->state(), UiShowHideState::Shown);
  // Shown without parameters, b is unloaded when it closes: the handle outlives the instance and
  // goes back to None.
  EXPECT_EQ(b->instance(), nullptr);
  EXPECT_EQ(b->State(), PopupInstanceState::None);
  // Its template is loaded anew.
  popups->ShowPopup(source("b"));
  EXPECT_EQ(stack(), "ab");
  popups->ForceCloseAllPopups();
  EXPECT_EQ(stack(), "");
  EXPECT_FALSE(popups->HasAnyActivePopups());
}

TEST_F(PopupControllerTest, WhatWasWantedLaterStaysInFrontOfWhatTookLonger) {
  // Shown and closed once, b and c stay loaded. Below they are ready at once, while a still has to
  // be loaded.
  for (const char* name : {"b", "c"}) popups->ShowPopup(source(name), kept());
  EXPECT_EQ(stack(), "bc");
  popups->ForceCloseAllPopups();
  EXPECT_EQ(stack(), "");
  popups->ShowPopup(source("a"));
  int setUps = 0;
  const auto parameters = make<PopupInstanceParameters<PopupBase>>();
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  parameters->SetupFunction = [&](PopupBase&) { ++setUps; };
  const auto b = popups->ShowPopup(source("b"), parameters);
  bool isSeen = false;
  // There is an instance to listen to before any frame has run, because b was kept.
  b->instance()->onShow.add(*world, [&](IUiShowHide&) { isSeen = true; });
  const auto c = popups->ShowPopup(source("c"), kept());
  // The order is that of the requests, a, b, c, although a is the last to be ready.
  EXPECT_EQ(stack(), "abc");
  EXPECT_EQ(c->instance()->state(), UiShowHideState::Shown);
  // The request for c follows before a frame has passed, so b goes straight under it. It is set up
  // all the same, and once.
  EXPECT_FALSE(isSeen) << "it was covered all the time";
  EXPECT_EQ(setUps, 1);
}

TEST_F(PopupControllerTest, WhatIsThereStaysInFrontOfThoseThatWait) {
  for (const char* name : {"b", "a"}) popups->ShowPopup(source(name));
  EXPECT_EQ(stack(), "ba");
  for (const char* name : {"a", "c"}) {
    const auto later = make<PopupParameters>();
    // Such a request goes to the back. The popup a is already in front and keeps its place, while
    // c is new and goes beneath both: "ba" becomes "cba".
    later->DoNotShowImmediately = true;
    popups->ShowPopup(source(name), later);
  }
  EXPECT_EQ(stack(), "cba");
}

TEST_F(PopupControllerTest, WhatFailsLeavesTheScreenFree) {
  // The first has no file at all, the second a file without a popup in it. Both have to end in the
  // same way.
  for (const char* name : {"missing", "none"}) {
    const auto popup = popups->ShowPopup(source(name));
    // Taken while loading is still under way: whoever waits already must be released by a failure
    // too, or would wait forever. Asking again afterwards gives something that is done at once.
    const Async<> loaded = popup->untilLoaded();
    EXPECT_FALSE(loaded.done()) << name;
    EXPECT_EQ(stack(), "");
    EXPECT_TRUE(loaded.done()) << name;
    EXPECT_TRUE(popup->untilLoaded().done()) << name << ": it is over";
    EXPECT_FALSE(isBlocked()) << name;
    EXPECT_FALSE(popup->IsActive()) << name;
    // A step has to report the failure and end, or the queue behind it would stand still.
    EXPECT_EQ(resultOfStep(name), ExecutionQueueResult::Fail) << name;
  }
  popups->ShowPopup(source("a"));
  // No frame has passed, so a is still being loaded. Its block must go at once, as no popup will
  // come to lift it, and the finished load must not bring a up afterwards.
  popups->ForceUnloadAllPopups();
  EXPECT_FALSE(isBlocked());
  EXPECT_EQ(stack(), "");
}

TEST_F(PopupControllerTest, WhatIsLoadedForLaterOpensTheScreenForNobody) {
  const auto later = popups->Prewarm(source("b"), kept());
  popups->ShowPopup(source("a"));
  bool wasBlocked = false;
  // Looks at the block in the very moment when b is ready. The block is there for a, and the end
  // of another load must not lift it.
  later->onComplete.add(*world, [&](AbstractQueueItem&) { wasBlocked = isBlocked(); });
  while (later->isRunning()) frames();
  EXPECT_EQ(stack(), "a");
  EXPECT_TRUE(wasBlocked);
  EXPECT_FALSE(isBlocked());
}

TEST_F(PopupControllerTest, WhatIsLoadedForLaterWhileItIsOnTheScreenStaysThere) {
  const auto a = popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  // Prewarming a popup that is shown leaves it on top but takes over the new rule: a was first
  // asked for without parameters, and yet its instance is still there after it has closed.
  popups->Prewarm(source("a"), kept());
  EXPECT_EQ(popups->GetTopActivePopup(), a);
  a->instance()->Close();
  EXPECT_EQ(stack(), "");
  EXPECT_TRUE(a->instance());
}

// What it was about has gone, and who waited for its end has something new for it.
TEST_F(PopupControllerTest, APopupMayBeWantedAnewWhileItIsSetUp) {
  const auto a = popups->ShowPopup(source("a"));
  popups->ShowPopup(source("b"));
  EXPECT_EQ(stack(), "ab");
  // Asks for the same popup again from within its closing, which the setup function below brings
  // about.
  a->instance()->onClosed.add(*world, [this](BaseLayerElement&) { popups->ShowPopup(source("a")); });
  std::string told;
  // Closing here leads to a new request for a while this function is still running. The string
  // subject lives in the function object itself, so reading it after Close shows that the function
  // was not destroyed or replaced under its own feet. The new request then puts a in front of b.
  popups->ShowPopup<PopupBase>(source("a"),
                               [&told, subject = std::string("a customer who has left")](PopupBase& popup) {
                                 popup.Close();
                                 told = subject;
                               });
  EXPECT_EQ(told, "a customer who has left");
  EXPECT_EQ(stack(), "ba");
}

TEST_F(PopupControllerTest, AStepLastsWhileAnotherPopupCoversIts) {
  Injection::Map<MoravelUIPopupController>(Ref(popups));
  const auto step = make<ShowPopupQueueItem<PopupBase>>(source("a"));
  step->Start();
  EXPECT_EQ(stack(), "a");
  const auto above = popups->ShowPopup(source("b"));
  EXPECT_EQ(stack(), "ab");
  above->instance()->Close();
  EXPECT_EQ(stack(), "a");
  // Its popup was hidden and came back, but was never closed. Only its closing ends the step.
  EXPECT_TRUE(step->isRunning());
  popups->ForceCloseAllPopups();
  EXPECT_EQ(stack(), "");
  EXPECT_FALSE(step->isRunning());
}

TEST_F(PopupControllerTest, EqualStepsFollowEachOther) {
  Injection::Map<MoravelUIPopupController>(Ref(popups));
  const auto queue = make<ExecutionQueue>();
  // The three steps want the same template. Each has to wait for the end of the one before and get
  // a showing of its own, instead of sharing the popup that is already up.
  for (int i = 0; i < 3; ++i) queue->Add(make<ShowPopupQueueItem<PopupBase>>(source("a")));
  queue->Start();
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(stack(), "a") << i;
    EXPECT_TRUE(queue->isRunning()) << i;
    // Ends the step whose turn it is. The next call of stack() gives the following step the frames
    // to bring the popup up again, so three closings empty the queue.
    popups->ForceCloseAllPopups();
  }
  EXPECT_EQ(stack(), "");
  EXPECT_FALSE(queue->isRunning());
}

// As when somebody buys again who has just thought better of it.
TEST_F(PopupControllerTest, AStepWhosePopupWasJustLeavingCanStillBeCancelled) {
  Injection::Map<MoravelUIPopupController>(Ref(popups));
  popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  // No frame follows, so a is still leaving when the step asks for it. The step takes over the
  // returning popup, and cancelling must close it although the step did not open it first.
  popups->GetTopActivePopup()->instance()->Close();
  const auto step = make<ShowPopupQueueItem<PopupBase>>(source("a"));
  step->Start();
  EXPECT_EQ(stack(), "a");
  EXPECT_TRUE(step->isRunning());
  step->Cancel();
  EXPECT_EQ(stack(), "");
  EXPECT_FALSE(step->isRunning());
  // Or while it was still being loaded for the last time.
  step->Start();
  // Again no frame in between: the load begun for the cancelled step is not over when the next
  // step wants the same template. The cancellation must not carry over to that one.
  step->Cancel();
  const auto next = make<ShowPopupQueueItem<PopupBase>>(source("a"));
  next->Start();
  EXPECT_EQ(stack(), "a");
  EXPECT_TRUE(next->isRunning());
  next->Cancel();
  EXPECT_EQ(stack(), "");
  // Or while nothing may come up.
  popups->Prewarm(source("a"), kept());
  EXPECT_EQ(stack(), "");
  // Since a is loaded, it has an instance to close at once. That leaves a popup that is kept and
  // has already been shown and closed, an end that the step below must not take for its own.
  popups->ShowPopup(source("a"), kept())->instance()->Close();
  EXPECT_EQ(stack(), "");
  PopupBlocker blocker(*popups, PopupIntentFlags::None);
  blocker.Enable();
  next->Start();
  frames(10);
  // Held back is neither shown nor closed, so the step goes on waiting until the blocker is
  // disabled.
  EXPECT_TRUE(next->isRunning());
  blocker.Disable();
  EXPECT_EQ(stack(), "a");
  next->Cancel();
  EXPECT_EQ(stack(), "");
}

TEST_F(PopupControllerTest, SetsAPopupUpEachTimeThatItIsWanted) {
  int setups = 0;
  auto parameters = make<PopupInstanceParameters<PopupBase>>();
  parameters->UnloadRule = AutoUnloadRule::DontAutoUnload;
  parameters->SetupFunction = [&](PopupBase&) { ++setups; };
  // Loads a without showing it, so that the request below finds everything ready.
  popups->Prewarm(source("a"), kept());
  EXPECT_EQ(stack(), "");
  // It is there, so nothing has to wait.
  const auto a = popups->ShowPopup(source("a"), parameters);
  // Read without a frame in between: the setup function has run within ShowPopup, and no block was
  // needed.
  EXPECT_EQ(setups, 1);
  EXPECT_FALSE(isBlocked());
  // Being weak, this does not keep the popup alive. That it still matches at the end shows that
  // one and the same object was used again.
  const Weak<PopupBase> object = a->instance();
  popups->ShowPopup(source("a"), parameters);
  // It was open already and is set up again nevertheless, since the new request may be about
  // something else.
  EXPECT_EQ(setups, 2);
  a->instance()->Close();
  EXPECT_EQ(stack(), "");
  popups->ShowPopup(source("a"), parameters);
  EXPECT_EQ(stack(), "a");
  EXPECT_EQ(a->instance(), object.get());
}

TEST_F(PopupControllerTest, StaysAwayWhenItHasNothingToShow) {
  using enum AutoUnloadRule;
  const auto parameters = make<PopupInstanceParameters<PopupBase>>();
  // Closes the popup before anybody has seen it, as one would that finds nothing to show.
  parameters->SetupFunction = [](PopupBase& popup) { popup.Close(); };
  // Loaded anew, and kept from before.
  for (const AutoUnloadRule rule : {DontAutoUnload, DontAutoUnload, UnloadOnClose, UnloadOnClose}) {
    parameters->UnloadRule = rule;
    const auto a = popups->ShowPopup<PopupBase>(source("a"), parameters);
    EXPECT_EQ(stack(), "");
    EXPECT_FALSE(a->IsActive());
  }
  // Having nothing to show is no failure, so the queue may go on as after any other popup.
  EXPECT_EQ(resultOfStep("a", parameters->SetupFunction), ExecutionQueueResult::Success);
  popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  // Also one that is covered.
  popups->ShowPopup(source("b"));
  EXPECT_EQ(stack(), "ab");
  // Covered by b, a is set up again and closes itself from there. It must leave the layer without
  // disturbing b.
  popups->ShowPopup<PopupBase>(source("a"), parameters);
  EXPECT_EQ(stack(), "b");
}

TEST_F(PopupControllerTest, ComesBackWhenItIsWantedWhileItLeaves) {
  const auto a = popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  a->instance()->Close();
  // Leaving takes frames. Until they have passed the instance is still there, even without a rule
  // that keeps it, and can be called back.
  EXPECT_EQ(a->instance()->state(), UiShowHideState::Closing);
  popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  EXPECT_EQ(a->instance()->state(), UiShowHideState::Shown);
  // Unless that is over before it has left.
  a->instance()->Close();
  // The request is withdrawn before it could bring a back, so the closing that had begun runs to
  // its end.
  popups->ShowPopup(source("a"))->Dismiss();
  EXPECT_EQ(stack(), "");
  popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  a->instance()->Close();
  popups->ShowPopup(source("a"));
  // The popup is leaving and wanted again at the same time. Unloading has to drop the waiting
  // request too, or a would come up anew.
  popups->ForceUnloadPopup(source("a"));
  EXPECT_EQ(stack(), "");
  EXPECT_FALSE(popups->HasAnyActivePopups());
}

TEST_F(PopupControllerTest, StandsInOneLayerOnly) {
  popups->ShowPopup(source("a"));
  EXPECT_EQ(stack(), "a");
  auto parameters = make<PopupParameters>();
  parameters->LayerDefinition = &DefaultLayers::Settings;
  // A template has one popup at most. Asking for it with another layer moves it there instead of
  // making a second.
  popups->ShowPopup(source("a"), parameters);
  EXPECT_EQ(stack(), "");
  EXPECT_EQ(stack(DefaultLayers::Settings), "a");
}

TEST_F(PopupControllerTest, BlockersHoldPopupsBackInTheirOrder) {
  {  // one that is gone holds nothing back
    // Enabled twice and never disabled: its destructor alone has to take everything back, or the
    // popups at the end of this test would never come.
    PopupBlocker twice(*popups, PopupIntentFlags::None);
    twice.Enable();
    twice.Enable();
  }
  PopupBlocker cutscenes(*popups, PopupIntentFlags::Cutscene), all(*popups, PopupIntentFlags::None);
  cutscenes.Enable();
  all.Enable();
  // These two come without an intent and have to wait, while c gets through with its Cutscene
  // intent although both blockers are enabled.
  popups->ShowPopup(source("a"));
  popups->ShowPopup(source("b"));
  auto cutscene = make<PopupParameters>();
  cutscene->IntentFlag = PopupIntentFlags::Cutscene;
  popups->ShowPopup(source("c"), cutscene);
  EXPECT_EQ(stack(), "c");
  // One that waits goes on waiting, whatever it is wanted for now.
  popups->ShowPopup(source("a"), cutscene);
  EXPECT_EQ(stack(), "c");
  // One blocker less is not enough: a and b wait until the last that holds them back is disabled.
  cutscenes.Disable();
  EXPECT_EQ(stack(), "c");
  all.Disable();
  // Those that waited come up in front of c, in the order of their first requests. The second
  // request for a, made after c, has not moved it behind b.
  EXPECT_EQ(stack(), "cab");
}

TEST_F(PopupControllerTest, AStepThatWasCancelledMeanwhileShowsNothing) {
  Injection::Map<MoravelUIPopupController>(Ref(popups));
  PopupBlocker finger(*popups, PopupIntentFlags::None);
  finger.Enable();
  const auto step = make<ShowPopupQueueItem<PopupBase>>(source("a"));
  step->Start();
  EXPECT_EQ(stack(), "");
  // The popup never came up, so there is nothing to close. The waiting request itself must go, or
  // a would appear as soon as the blocker is disabled.
  step->Cancel();
  finger.Disable();
  EXPECT_EQ(stack(), "");
}

TEST_F(PopupControllerTest, OnlyTheFirstOfAScopeShowsAtOnce) {
  // The scope is not handed to the controller. It is enough that it exists while the popups are
  // asked for.
  PopupControllerScope scope;
  scope.ShowFirstItemOnTop = true;
  for (const char* name : {"a", "b", "c"}) popups->ShowPopup(source(name));
  EXPECT_EQ(scope.GetShownPopups().size(), 3u);
  // The last letter is the popup in front, here the first that was asked for. The order of the two
  // beneath is left open.
  EXPECT_EQ(stack().back(), 'a');
}

TEST_F(PopupControllerTest, TheEffectBehindPopupsFollowsThem) {
  auto device = make<Device>();
  device->systemMemoryMB = 2000;
  Injection::Map<Device>(device);
  auto& effect = screen->object().add<MoravelUICameraEffectController>();
  auto& animator = world->root().createChild("effect").add<Animator>();
  effect.m_effectAnimator = &animator;
  // The screen was initialised in the fixture's constructor, before this controller was added, so
  // it is done by hand. The animator has to be set by then.
  effect.Initialize(*screen);
  popups->ShowPopup(source("a"));
  frames(10);
  EXPECT_TRUE(animator.getBool("Active"));
  auto parameters = make<PopupInstanceParameters<PopupBase>>();
  // Set during setup, so that it already holds when the popup comes up. The popup in front
  // decides: b turns the effect off although a beneath it had turned it on.
  parameters->SetupFunction = [](PopupBase& popup) { popup.disableFade = true; };
  popups->ShowPopup(source("b"), parameters);
  frames(10);
  EXPECT_FALSE(animator.getBool("Active"));
  popups->ForceCloseAllPopups();
  frames(10);
  EXPECT_FALSE(animator.getBool("Active"));

  // Also one that comes while another is still on its way.
  std::ofstream(folder.path / "templates" / "slow.json") << R"({"name": "slow", "PopupBase": {}, "Image": {},
    "Animator": {"parameters": [{"name": "Show"}], "states": [
      {"name": "Away", "mark": "hidden", "ways": [{"to": "In", "when": [{"parameter": "Show"}]}]},
      {"name": "In", "motion": "in"}]},
    "children": [{"name": "in", "PlayableDirector": {"duration": 9}}]})";
  popups->ShowPopup(source("slow"));
  frames(10);
  EXPECT_TRUE(animator.getBool("Active"));
  popups->ShowPopup(source("b"), parameters);
  frames(10);
  EXPECT_FALSE(animator.getBool("Active"));
  // Nor does anything go on of what is still on its way when all have to go.
  popups->ForceUnloadAllPopups();
  EXPECT_EQ(stack(), "");
}

// A product that the test can switch off by hand.
class Offer final : public Object, public IStoreProduct {
 public:
  bool IsActive() const override { return isActive; }
  std::optional<StoreStock> stock() const override { return std::nullopt; }
  // Changing this tells nobody. Whoever does so has to raise onStateChanged afterwards, as the
  // test does.
  bool isActive = true;
};

TEST_F(PopupControllerTest, APopupClosesWithWhatItIsAbout) {
  const auto offer = make<Offer>();
  auto parameters = make<PopupParameters>();
  parameters->UIContextTarget = offer;
  popups->ShowPopup(source("a"), parameters);
  EXPECT_EQ(stack(), "a");
  offer->isActive = false;
  // The popup learns of the change through this event and closes by itself.
  offer->onStateChanged.raise();
  EXPECT_EQ(stack(), "");
  // The offer has already ended, so no event will come any more. The popup has to look at its
  // target when it is asked for, and stays away.
  popups->ShowPopup(source("a"), parameters);
  EXPECT_EQ(stack(), "");
}

// Answers with a fixed action and counts how often it was called.
class Hook final : public Object, public IBackButtonHook {
 public:
  explicit Hook(Action action) : action(action) {}
  Action DesiredAction() const override { return action; }
  void InvokeHook() override { ++calls; }
  const Action action;
  int calls = 0;
};

TEST_F(PopupControllerTest, BackClosesThePopupInFront) {
  int unused = 0;
  back->onBackButtonNoTargetUsed.add(*world, [&] { ++unused; });
  popups->ShowPopup(source("a"));
  auto parameters = make<PopupParameters>();
  parameters->LayerDefinition = &DefaultLayers::Settings;
  popups->ShowPopup(source("b"), parameters);
  frames(10);
  // One press closes one popup. That of b, in the Settings layer, comes before a.
  stage->back.raise();
  EXPECT_EQ(stack(DefaultLayers::Settings), "");
  EXPECT_EQ(stack(), "a");

  const auto uses = make<Hook>(IBackButtonHook::Action::Use),
             blocks = make<Hook>(IBackButtonHook::Action::Block);
  // The hook registered last comes first: blocks takes the first press, and uses takes the second
  // once blocks is gone. In the other order uses would count two. Neither press gets through to
  // the popup.
  back->RegisterHook(*uses);
  back->RegisterHook(*blocks);
  stage->back.raise();
  back->UnregisterHook(*blocks);
  stage->back.raise();
  back->UnregisterHook(*uses);
  EXPECT_EQ(uses->calls, 1);
  EXPECT_EQ(blocks->calls, 1);
  EXPECT_EQ(stack(), "a");

  // An ad lies over the game; then only time stands still.
  const Services services(folder.path);
  Injection::Map<ServiceManager>(services.manager);
  services.manager->setFocusTaken(true);
  stage->back.raise();
  EXPECT_EQ(stack(), "a");
  services.manager->setFocusTaken(false);
  world->time.scale = 0;
  stage->back.raise();
  EXPECT_EQ(stack(), "");
  // The presses so far have closed a popup, gone to a hook or been ignored during the ad, and none
  // of these counts as a press without a target.
  EXPECT_EQ(unused, 0);
  stage->back.raise();
  EXPECT_EQ(unused, 1);
}

TEST_F(PopupControllerTest, ElementsCloseWithATapOrInTime) {
  // Loaded in advance, so that there is an instance to which a component can be added before the
  // first showing.
  const auto a = popups->Prewarm(source("a"), kept());
  frames(2);
  a->instance()->object().add<LayerElementTapClose>();
  // The popup is kept and shown twice, so whatever the component remembers of the first tap must
  // not spoil the second showing.
  for (int showing = 1; showing <= 2; ++showing) {
    // Not with the tap that opens it.
    stage->pointerDown(0, {5, 5});
    popups->ShowPopup(source("a"), kept());
    frames(10);
    stage->pointerUp(0, {5, 5});
    EXPECT_EQ(stack(), "a");
    tap({5, 5});
    EXPECT_EQ(stack(), "") << "shown " << showing << " times";
  }

  const auto b = popups->Prewarm(source("b"), kept());
  frames(2);
  auto& timed = b->instance()->object().add<LayerElementTimedClose>();
  timed.m_duration = 0.5f;
  // With the game's time at a standstill, the popup can only close if its half second is measured
  // in real time.
  world->time.scale = 0;
  popups->ShowPopup(source("b"));
  EXPECT_EQ(stack(), "b");
  frames(40);
  EXPECT_EQ(stack(), "");
}

}  // namespace
}  // namespace mirrowen
