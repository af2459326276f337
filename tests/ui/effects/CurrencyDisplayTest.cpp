/*
 * Checks three ways in which the interface answers events: a currency counter follows its value, a
 * fly target is seen while rewards travel to it, and timeline clips show and hide an element. The
 * objects are built from JSON, driven by direct calls, and given frames between the checks. The
 * two small classes stand in for game components, so a test can set the value itself and count the
 * calls it gets.
 */
#include "content/data/conditions/StatConfig.h"
#include "engine/canvas/Label.h"
#include "engine/timeline/PlayableDirector.h"
#include "state/models/StatValue.h"
#include "ui/ScreenFixture.h"
#include "ui/effects/CurrencyDisplay.h"
#include "ui/effects/UIFlyTargetComponent.h"

namespace mirrowen {
namespace {

// Energy of which at most 100 fit.
class EnergyDisplay final : public AbstractCurrencyDisplay {
 public:
  static const ComponentType Type;

  StatConfig config;
  // The value asks for its config through this callback and gets a reference, so the test can
  // switch the maximum on later without making a new value.
  const Ref<StatValueWithOffset> stat =
      make<StatValueWithOffset>([this]() -> const StatConfig& { return config; });

 protected:
  StatValueWithOffset* GetCurrencyValue() override { return stat.get(); }
};
COMPONENT_TYPE(EnergyDisplay, AbstractCurrencyDisplay, ())

// Can be found while it is seen.
class EnergyTarget final : public UIFlyTargetComponent {
 public:
  static const ComponentType Type;

  int registered = 0;

 protected:
  void OnShow() override { ++registered; }
  void OnHide() override { --registered; }
};
COMPONENT_TYPE(EnergyTarget, UIFlyTargetComponent, ())

using CurrencyDisplayTest = ScreenTest;

TEST_F(CurrencyDisplayTest, ACounterClimbsAsTheCoinsLand) {
  auto& display =
      build<EnergyDisplay>(R"({"EnergyDisplay": {}, "Animator": {}, "CurrencyDisplayFullComponent": {},
    "CurrencyDisplayValueComponent": {"label": "number", "showMaxValue": true},
    "children": [{"name": "number", "Label": {}}]})");
  SceneObject& object = display.object();
  auto& value = *object.find<CurrencyDisplayValueComponent>();
  const std::string& text = object.child("number")->find<Label>()->m_text;
  display.Place(nullptr);
  // A value set before the display is shown leaves the text empty; Show brings it in.
  display.stat->SetValue(300, false);
  EXPECT_EQ(text, "");
  display.Show();
  frames(3);
  EXPECT_EQ(text, "300");

  display.stat->Lock(display);
  // A new offset replaces the old one: 300 - 50 is 250, then 300 - 20 is 280, where adding them up
  // would give 230. Unlock drops the offset.
  display.stat->SetOffset(-50, display);
  EXPECT_EQ(text, "250");
  display.stat->SetOffset(-20, display);
  EXPECT_EQ(text, "280");
  display.stat->Unlock(display);
  EXPECT_EQ(text, "300");

  display.SetValue(12345678);
  EXPECT_EQ(text, "12345678");
  // The text is cut, not rounded, to the shown decimals, while shownValue keeps the fraction.
  display.stat->SetValue(1234.7f, false);
  EXPECT_EQ(text, "1234");
  EXPECT_EQ(value.shownValue(), 1234.7f);
  value.m_shownDecimals = 1;
  display.stat->SetValue(2.25f, false);
  EXPECT_EQ(text, "2.2");

  value.m_shownDecimals = 0;
  // The label asked for the maximum from the start, but "/100" appears only once the config has
  // one. IsFull turns at the maximum itself, so 99 is not yet full.
  display.config.m_hasMax = true;
  display.config.m_maxValue = 100;
  display.stat->SetValue(99, false);
  EXPECT_EQ(text, "99/100");
  EXPECT_FALSE(object.find<Animator>()->getBool("IsFull"));
  display.stat->SetValue(100, false);
  EXPECT_EQ(text, "100/100");
  EXPECT_TRUE(object.find<Animator>()->getBool("IsFull"));

  display.Hide();
  frames(3);
  // A hidden display keeps its last text.
  display.stat->SetValue(5, false);
  EXPECT_EQ(text, "100/100");
}

TEST_F(CurrencyDisplayTest, ATargetIsSeenWhileThingsFlyToIt) {
  const Template source(
      R"({"active": false, "AnimatedLayerElement": {}, "Animator": {}, "EnergyTarget": {}})", "");
  auto& target = *source.instantiate(world->root()).find<EnergyTarget>();
  auto& element = *target.object().find<AnimatedLayerElement>();
  // The second round shows that the element can be placed and used again after Close.
  for (int i = 0; i < 2; ++i) {
    element.Place(nullptr);
    target.OnSequenceStart();
    frames(2);
    EXPECT_TRUE(element.isVisible());
    EXPECT_EQ(target.registered, 1);
    // A landed item only makes the target flash; the end of the whole queue item hides it.
    target.OnItemComplete();
    EXPECT_TRUE(target.object().find<Animator>()->getBool("Flash"));
    target.OnRewardFlyQueueItemComplete();
    frames(2);
    EXPECT_FALSE(element.isVisible());
    EXPECT_EQ(target.registered, 0);
    element.Close();
  }
}

TEST_F(CurrencyDisplayTest, TimelinesShowAndHideElements) {
  auto& director = build<PlayableDirector>(R"({"PlayableDirector": {}, "children": [
    {"name": "counter", "AnimatedLayerElement": {}},
    {"name": "1", "ShowElementClip": {"from": 0.1, "to": 0.2, "target": "/counter"}},
    {"name": "2", "HideElementClip": {"from": 0.3, "to": 0.4, "target": "/counter"}}]})");
  auto& element = *director.object().child("counter")->find<AnimatedLayerElement>();
  element.Place(nullptr);
  director.play();
  // Ten frames must end after the show clip has begun and before the hide clip does its work; ten
  // more must reach that one.
  frames(10);
  EXPECT_TRUE(element.isShown());
  frames(10);
  EXPECT_FALSE(element.isShown());
}

}  // namespace
}  // namespace mirrowen
