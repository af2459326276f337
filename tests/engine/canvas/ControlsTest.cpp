/*
 * Works the controls of a canvas as a player would, with touches and typed text sent through the
 * stage, and checks their values and signals. Objects are placed in window pixels by the fixture's
 * box, and a frame has to run before the first touch so that they are laid out. The last tests
 * look at how templates reach a control's fields by name and at the theme file that styles them.
 */
#include "CanvasFixture.h"
#include "engine/ComponentType.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Slider.h"
#include "engine/canvas/Theme.h"
#include "engine/canvas/Toggle.h"

namespace engine {
namespace {

TEST_F(CanvasTest, aLabelKeepsItsLinesInTheWidthThatItAsksFor) {
  Label& label = box(*m_canvas, {500, 500}, {400, 100}).object().add<Label>();
  // The test needs this font at this place on the machine.
  label.m_font = Font::load("/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc");
  label.m_size = 52;
  label.m_maxWidth = 642;
  label.m_text = "いま、おまえが立っとる所だ。";
  // Fourteen characters, each as wide as the size of 52, would take 728, more than the 642
  // allowed, so the text breaks. The label then asks only for the width of its longest line, and
  // given just that it must not break once more and grow taller.
  const float width = label.widths().preferred;
  EXPECT_LT(width, 600);
  EXPECT_EQ(label.heights(width).preferred, label.heights(642).preferred);
}

TEST_F(CanvasTest, ofGroupedTogglesOneIsOn) {
  ToggleGroup& group = m_canvas->add<ToggleGroup>();
  std::string log;
  Toggle* toggles[2];
  for (int i = 0; i < 2; ++i) {
    SceneObject& object = box(*m_canvas, {100 + 200.f * float(i), 100}, {100, 100}).object();
    // Gives the toggle a surface that catches touches.
    object.add<TouchArea>();
    toggles[i] = &object.add<Toggle>();
    toggles[i]->m_group = &group;
    toggles[i]->m_on = i == 0;
    toggles[i]->changed.add(*m_stage, [&log, i](bool on) { log += std::to_string(i) + (on ? "+" : "-"); });
  }
  frame();
  tap({300, 100});
  // The toggle that goes off reports before the one that goes on.
  EXPECT_EQ(log, "0-1+");
  tap({300, 100});
  EXPECT_TRUE(toggles[1]->m_on) << "one stays on";
  // Turns the other one off as well, but neither reports it, so the log stays as it was.
  toggles[0]->setSilently(true);
  EXPECT_FALSE(toggles[1]->m_on);
  EXPECT_EQ(log, "0-1+");
}

TEST_F(CanvasTest, aSliderFollowsTheFinger) {
  SceneObject& object = box(*m_canvas, {500, 100}, {200, 50}).object();
  object.add<TouchArea>();
  Slider& slider = object.add<Slider>();
  slider.m_max = 10;
  slider.m_wholeNumbers = true;
  std::vector<float> values;
  slider.changed.add(*m_stage, [&](float value) { values.push_back(value); });
  frame();
  // The slider spans x 400 to 600 for values 0 to 10, so 20 pixels are one step. 461 gives 3.05
  // and so 3, 540 gives 7, and 541 gives 7.05, still 7 and not reported again. 900 lies beyond the
  // end and is held at 10.
  m_stage->pointerDown(0, {461, 100});
  m_stage->pointerMove(0, {540, 100});
  m_stage->pointerMove(0, {541, 100});
  m_stage->pointerUp(0, {900, 100});
  EXPECT_EQ(values, (std::vector<float>{3, 7, 10}));
}

TEST_F(CanvasTest, aFieldTakesWhatIsTyped) {
  SceneObject& object = box(*m_canvas, {500, 100}, {200, 50}).object();
  InputField& field = object.add<InputField>();
  std::string submitted;
  field.submitted.add(*m_stage, [&](const std::string& text) { submitted = text; });
  field.m_characterLimit = 5;
  frame();
  tap({500, 100});
  ASSERT_EQ(m_stage->focus(), &field);
  field.type("aé");
  field.type("漢");
  // The caret moves between é and 漢, so Backspace removes é, and the next text goes in after the
  // a. Of "1234" three characters fit into the limit of 5, and the 4 is dropped.
  field.press(EditKey::Left);
  field.press(EditKey::Backspace);
  EXPECT_EQ(field.m_text, "a漢");
  field.type("1234");
  EXPECT_EQ(field.m_text, "a123漢") << "the limit counts characters, and what stands there stays";
  field.press(EditKey::Enter);
  EXPECT_EQ(submitted, "a123漢");
  EXPECT_EQ(m_stage->focus(), nullptr);
  tap({500, 100});
  tap({100, 1000});
  EXPECT_EQ(m_stage->focus(), nullptr) << "a touch beside it ends the writing";
}

TEST_F(CanvasTest, templatesSetFieldsByName) {
  const ComponentType* type = componentTypes().at("Slider");
  SceneObject& handle = box(*m_canvas, {}, {}).object();
  // A field knows where it lies within a component, so it can be written through an untyped
  // pointer. The cast has to match the declared type of the member, which nothing checks. For a
  // part, bind looks on the given object for the component wanted.
  Component& slider = type->add(*m_canvas);
  *static_cast<float*>(type->field("m_value")->in(&slider)) = 0.25f;
  const ComponentField& part = *type->field("m_handle");
  EXPECT_TRUE(part.type->bind(part.in(&slider), handle));
  EXPECT_EQ(m_canvas->find<Slider>()->m_value, 0.25f);
  EXPECT_EQ(m_canvas->find<Slider>()->m_handle, rectOf(handle));
  EXPECT_EQ(type->field("m_nothing"), nullptr);
}

TEST(Theme, readsTheGamesOwn) {
  // The path is relative, so the test has to be run from the folder that holds assets.
  const Ref<Theme> theme = Theme::load("assets/theme.json");
  EXPECT_TRUE(theme->text("default").font);
  EXPECT_GT(theme->panel("buttonSun").edgeHeight, 0) << "taken from the style that it is like";
  for (const char* name : {"default", "coral", "sea", "sun", "plain"}) {
    const ButtonStyle& button = theme->button(name);
    for (const std::string& panel : {button.panel, button.disabledPanel})
      EXPECT_GT(theme->panel(panel).top.a, 0);
    for (const std::string& text : {button.text, button.disabledText}) EXPECT_TRUE(theme->text(text).font);
  }
  EXPECT_THROW(Theme::load("assets/missing.json"), std::runtime_error);
}

}  // namespace
}  // namespace engine
