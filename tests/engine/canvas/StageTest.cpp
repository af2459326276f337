/*
 * Puts fingers and frames through a stage and checks which graphic lies under a point and what
 * listeners, buttons, lists and toggles make of it; the later tests paint the stage and look at
 * its pixels. Boxes are placed by centre and size within their parent, with y running upwards, so
 * the expected values follow from sums of edges. A frame() settles each new scene, after which
 * many changes to fields have to count at once, without another frame. The drawing tests share a
 * popup with a card that records each time it is really drawn.
 */
#include "CanvasFixture.h"
#include "engine/FrameBudget.h"
#include "engine/animation/Sway.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ScrollView.h"
#include "engine/canvas/Toggle.h"
#include "engine/draw/Painter.h"

namespace engine {
namespace {

// Writes down all that it hears.
class Listener final : public Component,
                       public PressListener,
                       public ClickListener,
                       public DragListener,
                       public LongPressListener {
 public:
  explicit Listener(std::string& log) : m_log(log) {}
  void pointerDown(const Pointer&) override { m_log += "down "; }
  void pointerUp(const Pointer&) override { m_log += "up "; }
  void pointerClick(const Pointer&) override { m_log += "click "; }
  void dragBegin(const Pointer&) override { m_log += "begin "; }
  void drag(const Pointer&) override { m_log += "drag "; }
  void dragEnd(const Pointer&) override { m_log += "end "; }
  void pointerLongPress(const Pointer&) override { m_log += "long "; }

 private:
  std::string& m_log;
};

class StageTest : public CanvasTest {
 protected:
  TouchArea& area(SceneObject& parent, Vector2 center, Vector2 size) {
    return box(parent, center, size).object().add<TouchArea>();
  }
  // The hits come front first, so the first is the one a finger meets; no hit gives null.
  Graphic* topmost(Vector2 place) {
    const std::vector<Graphic*> hits = m_stage->graphicsAt(place);
    return hits.empty() ? nullptr : hits.front();
  }
};

TEST_F(StageTest, findsWhatLiesOnTop) {
  // This one spans x from 400 to 600, the next from 450 to 650: 500 lies in both, 410 only here
  // and 300 in neither.
  TouchArea& below = area(*m_canvas, {500, 500}, {200, 200});
  TouchArea& above = area(*m_canvas, {550, 500}, {200, 200});
  frame();
  EXPECT_EQ(topmost({500, 500}), &above);
  EXPECT_EQ(topmost({410, 500}), &below);
  EXPECT_EQ(topmost({300, 500}), nullptr);

  // The hole is given in canvas coordinates: it spans 480 to 520, so the finger falls through at
  // 500 but not at 550.
  above.m_hole = {480, 480, 40, 40};
  EXPECT_EQ(topmost({500, 500}), &below);
  EXPECT_EQ(topmost({550, 500}), &above);
  above.m_hole = {};

  CanvasGroup& group = above.object().add<CanvasGroup>();
  group.m_blocksTouches = false;
  EXPECT_EQ(topmost({500, 500}), &below);
  group.m_blocksTouches = true;

  Canvas& lifted = below.object().add<Canvas>();
  lifted.m_sortingOrder = 5;
  EXPECT_EQ(topmost({500, 500}), &above);
  // The order of 5 has no effect until the canvas overrides the sorting.
  lifted.m_overrideSorting = true;
  EXPECT_EQ(topmost({500, 500}), &below);
  lifted.m_touchable = false;
  EXPECT_EQ(topmost({500, 500}), &above);
  above.object().setActive(false);
  EXPECT_EQ(topmost({500, 500}), nullptr);
}

TEST_F(StageTest, knowsWhatStandsBesideAnAreaNow) {
  TouchArea& area = this->area(*m_canvas, {500, 500}, {200, 200});
  SceneObject& object = area.object();
  // Components may take the memory of those that were there.
  for (int round = 0; round < 8; ++round) {
    object.add<CanvasGroup>().m_blocksTouches = false;
    frame();
    EXPECT_EQ(topmost({500, 500}), nullptr);
    object.find<CanvasGroup>()->destroy();
    frame();
    // The mask is as large as the area, so the middle stays touchable. Only a group remembered
    // from before could hide it now.
    object.add<Mask>();
    EXPECT_EQ(topmost({500, 500}), &area);
    object.find<Mask>()->destroy();
    frame();
  }
}

TEST_F(StageTest, maskedPartsAreNotTouched) {
  RectTransform& view = box(*m_canvas, {500, 500}, {100, 100});
  Mask& mask = view.object().add<Mask>();
  // The content spans 350 to 650 but its mask only 450 to 550, so 560 is on the content and cut
  // off; inverting the mask swaps the two answers.
  TouchArea& content = area(view.object(), {50, 50}, {300, 300});
  frame();
  EXPECT_EQ(topmost({500, 500}), &content);
  EXPECT_EQ(topmost({560, 500}), nullptr);
  mask.m_inverted = true;
  EXPECT_EQ(topmost({500, 500}), nullptr);
  EXPECT_EQ(topmost({560, 500}), &content);
}

TEST_F(StageTest, touchesGoThroughTurnedAndScaledObjects) {
  TouchArea& bar = area(*m_canvas, {500, 500}, {200, 20});
  frame();
  const float half = 3.14159265f / 4;
  // A quaternion holds the sine and cosine of half the angle, so this is a quarter turn: the bar
  // now spans 490 to 510 in x and 400 to 600 in y.
  bar.object().place.rotation = {0, 0, std::sin(half), std::cos(half)};
  EXPECT_EQ(topmost({500, 590}), &bar);
  EXPECT_EQ(topmost({590, 500}), nullptr);
  // Scaling acts along the bar's own axes, before the turn: its length of 200 becomes 100, upright
  // from 450 to 550, and its thickness of 20 becomes 80, from 460 to 540 in x.
  bar.object().place.scale = {0.5f, 4, 1};
  EXPECT_EQ(topmost({500, 590}), nullptr);
  EXPECT_EQ(topmost({535, 500}), &bar);
}

TEST_F(StageTest, tellsTapsDragsAndLongPressesApart) {
  std::string log;
  SceneObject& object = area(*m_canvas, {500, 500}, {400, 400}).object();
  object.add<Listener>(log);
  frame();
  const auto heard = [&] { return std::exchange(log, {}); };

  tap({500, 500});
  EXPECT_EQ(heard(), "down up click ");

  m_stage->pointerDown(0, {500, 500});
  m_stage->pointerMove(0, {505, 500});
  EXPECT_EQ(heard(), "down ");
  // A move of 5 was not yet a drag, one of 60 is. Lifting the finger at 900 counts as a last move,
  // hence the third "drag", and a drag ends without a click.
  m_stage->pointerMove(0, {560, 500});
  m_stage->pointerMove(0, {570, 500});
  m_stage->pointerUp(0, {900, 500});
  EXPECT_EQ(heard(), "begin drag drag drag up end ");

  m_stage->pointerDown(0, {500, 500});
  frame(1);
  EXPECT_EQ(heard(), "down ") << "the frame before the finger took long";
  // The long frame just before did not count towards the press. From here 0.3 is too short and 0.6
  // is enough.
  frame(0.3f);
  EXPECT_EQ(heard(), "");
  frame(0.3f);
  m_stage->pointerUp(0, {500, 500});
  EXPECT_EQ(heard(), "long up ") << "no click after a long press";

  // The window is put away while something is held.
  m_stage->pointerDown(0, {500, 500});
  m_stage->releaseAll();
  EXPECT_EQ(heard(), "down up ");
  m_stage->pointerDown(0, {500, 500});
  m_stage->pointerMove(0, {600, 500});
  // Ends the drag as lifting the finger would, but a press held still gets no click. The finger is
  // then forgotten, so the move after it is not heard.
  m_stage->releaseAll();
  m_stage->pointerMove(0, {700, 500});
  EXPECT_EQ(heard(), "down begin drag drag up end ");
  EXPECT_FALSE(m_stage->isTouched());
}

TEST_F(StageTest, aListTakesTheFingerFromItsButton) {
  RectTransform& view = box(*m_canvas, {500, 500}, {400, 400});
  view.object().add<TouchArea>();
  // The view spans y from 300 to 700 and this content from -300 to 700: the tops meet, which is
  // position 1, and 600 of its height are hidden. The button in it is centred on y 500.
  RectTransform& content = box(view.object(), {200, -100}, {400, 1000});
  ScrollView& list = view.object().add<ScrollView>();
  list.m_content = &content;
  Button& button = area(content.object(), {200, 800}, {300, 200}).object().add<Button>();
  int clicks = 0;
  button.clicked.add(*m_stage, [&] { ++clicks; });
  frame();
  EXPECT_EQ(list.normalizedPosition(), (Vector2{0, 1}));

  tap({500, 500});
  EXPECT_EQ(clicks, 1);
  m_stage->pointerDown(0, {500, 500});
  // Pulling up by 100 moves at most 100 of the hidden 600, to about 0.83. A frame after each move
  // gives the list a speed to glide on with.
  for (int y = 500; y <= 600; y += 10) {
    m_stage->pointerMove(0, {500, float(y)});
    frame();
  }
  EXPECT_LT(list.normalizedPosition().y, 0.9f);
  m_stage->pointerUp(0, {500, 600});
  EXPECT_EQ(clicks, 1);

  const float let_go = list.normalizedPosition().y;
  frame();
  frame();
  EXPECT_LT(list.normalizedPosition().y, let_go) << "it glides on";
  // The first touch on a gliding list is spent on stopping it, so it takes a second tap to click.
  tap({500, 600});
  EXPECT_EQ(clicks, 1) << "stopped by a finger on the button";
  const float stopped = list.normalizedPosition().y;
  frame();
  EXPECT_EQ(list.normalizedPosition().y, stopped);
  tap({500, 600});
  EXPECT_EQ(clicks, 2);

  // Pulled beyond its end it follows less and comes back.
  list.setNormalizedPosition({0, 1});
  // The finger goes down by 250 while the list is already at its top; what it yields beyond the
  // end is turned back into pixels by the 600.
  m_stage->pointerDown(0, {500, 650});
  m_stage->pointerMove(0, {500, 600});
  m_stage->pointerMove(0, {500, 400});
  const float beyond = (list.normalizedPosition().y - 1) * 600;
  EXPECT_GT(beyond, 20);
  EXPECT_LT(beyond, 150);
  m_stage->pointerUp(0, {500, 400});
  for (int i = 0; i < 100; ++i) frame();
  EXPECT_FLOAT_EQ(list.normalizedPosition().y, 1);

  // A switch in it is not thrown by the way.
  Toggle& toggle = area(content.object(), {200, 650}, {300, 80}).object().add<Toggle>();
  frame();
  m_stage->pointerDown(0, {500, 350});
  for (int y = 350; y <= 450; y += 10) m_stage->pointerMove(0, {500, float(y)});
  m_stage->pointerUp(0, {500, 450});
  EXPECT_FALSE(toggle.m_on);
  // The glide has to die down first, or the tap below would only stop the list.
  for (int i = 0; i < 200; ++i) frame();
  list.setNormalizedPosition({0, 1});
  frame();
  tap({500, 350});
  EXPECT_TRUE(toggle.m_on);
}

TEST_F(StageTest, aListIsLetGoThoughTheRowUnderTheFingerIsGone) {
  SceneObject& view = area(*m_canvas, {500, 500}, {400, 400}).object();
  ScrollView& list = view.add<ScrollView>();
  list.m_content = &box(view, {200, -100}, {400, 1000});
  SceneObject& row = area(list.m_content->object(), {200, 800}, {400, 200}).object();
  ScrollView& cards = row.add<ScrollView>();
  // The inner list moves sideways only, so an upward pull has to pass through it to the outer one.
  cards.m_vertical = false;
  cards.m_content = &box(row, {400, 100}, {800, 200});
  frame();
  m_stage->pointerDown(0, {500, 500});
  m_stage->pointerMove(0, {500, 560});
  EXPECT_TRUE(list.isDragged());
  row.destroy();
  m_stage->pointerUp(0, {500, 560});
  EXPECT_FALSE(list.isDragged());
}

TEST_F(StageTest, aButtonMayDestroyWhatItStandsIn) {
  SceneObject& popup = area(*m_canvas, {500, 500}, {400, 400}).object();
  Button& button = area(popup, {200, 200}, {100, 100}).object().add<Button>();
  std::string log;
  // This handler runs first and takes the button along with the popup, so the entry in m_calls
  // must not be reached any more.
  button.clicked.add(*m_stage, [&] { popup.destroy(); });
  button.m_calls.push_back({&button, "none", [](Component&) { FAIL() << "it is gone"; }});
  frame();
  tap({500, 500});
  EXPECT_EQ(topmost({500, 500}), nullptr);
  frame();
  tap({500, 500});
}

TEST_F(StageTest, aGroupSwitchesItsButtonsOff) {
  SceneObject& popup = area(*m_canvas, {500, 500}, {400, 400}).object();
  CanvasGroup& group = popup.add<CanvasGroup>();
  Button& button = area(popup, {200, 200}, {100, 100}).object().add<Button>();
  int clicks = 0;
  button.clicked.add(*m_stage, [&] { ++clicks; });
  frame();
  group.m_interactable = false;
  tap({500, 500});
  EXPECT_EQ(clicks, 0);
  group.m_interactable = true;
  tap({500, 500});
  EXPECT_EQ(clicks, 1);
}

TEST_F(StageTest, aButtonBreathesOnlyWhileItCanBeTapped) {
  SceneObject& object = area(*m_canvas, {500, 500}, {100, 100}).object();
  Button& button = object.add<Button>();
  object.add<Sway>().m_by = {0.04f, 0.04f, 0};
  frame();
  frame(1);
  EXPECT_GT(object.place.scale.x, 1.01f);
  button.m_interactable = false;
  frame();
  EXPECT_FLOAT_EQ(object.place.scale.x, 1);
}

// Knows where and in which sizes it was drawn.
class Card final : public Graphic {
 public:
  void draw(Painter& painter, Vector2 size) override {
    // Only real drawing adds an entry. A card that is shown from a kept picture leaves both lists
    // as they were.
    scales.push_back(painter.placement().scaling());
    places.push_back(painter.placement().apply({}));
    painter.fill({0, 0, size.x, size.y}, Color{1, 0, 0, 1}, 30);
  }
  std::vector<float> scales;
  std::vector<Vector2> places;
};

class PopupDrawingTest : public CanvasTest {
 protected:
  PopupDrawingTest() {
    m_popup.m_asOne = true;
    m_card.object().add<TouchArea>();
    frame();
  }
  void draw(Painter& painter, Surface& surface) {
    frame();
    painter.begin(surface, {0, 0, 1, 1});
    m_stage->draw(painter);
    painter.end();
  }

  // Has to be declared before the card, which is built inside it.
  CanvasGroup& m_popup = box(*m_canvas, {500, 500}, {600, 600}).object().add<CanvasGroup>();
  Card& m_card = box(m_popup.object(), {300, 300}, {400, 200}).object().add<Card>();
};

TEST_F(PopupDrawingTest, isDrawnInItsOwnSizeWhileItGrows) {
  Surface surface(1080, 1920);
  Painter painter;
  // Rows of the surface count from the top, canvas heights from the bottom.
  const auto isRed = [&](int x, int y) { return surface.row(1920 - y)[x] == 0xFFFF0000; };
  for (const float scale : {0.5f, 0.6f, 0.8f}) {
    m_popup.object().place.scale = {scale, scale, 1};
    draw(painter, surface);
    // The card reaches 200 to each side of the centre: at scale 0.5 its edge is 100 away, so 95 is
    // red and 105 is not.
    EXPECT_TRUE(isRed(500 + int(190 * scale), 500)) << scale;
    EXPECT_FALSE(isRed(500 + int(210 * scale), 500)) << scale;
  }
  m_popup.object().place.scale = {1, 1, 1};
  draw(painter, surface);
  for (const float scale : m_card.scales) EXPECT_EQ(scale, 1);
  // There it looks as if it had always been so.
  Surface other(1080, 1920);
  Painter fresh;
  draw(fresh, other);
  EXPECT_TRUE(std::equal(surface.row(0), surface.row(1920), other.row(0)));

  // What is small for good is drawn so.
  m_popup.object().place.scale = {0.5f, 0.5f, 1};
  for (int i = 0; i < 5; ++i) draw(painter, surface);
  EXPECT_EQ(m_card.scales.back(), 0.5f);
}

TEST_F(PopupDrawingTest, movesAListAsAPicture) {
  SceneObject& view = box(*m_canvas, {500, 1400}, {800, 600}).object();
  view.add<Mask>();
  // The list spans y from 300 to 1700 and its mask from 1100 to 1700. The cards are centred on
  // 1300 and 700, so the second starts out of sight.
  RectTransform& list = box(view, {400, -100}, {800, 1400});
  for (const float y : {1000.f, 400.f}) box(list.object(), {400, y}, {200, 200}).object().add<Card>();
  std::vector<Card*> cards = list.object().findAllBelow<Card>();
  Surface surface(1080, 1920);
  Painter painter;
  const auto isRed = [&](int y) { return surface.row(1920 - y)[500] == 0xFFFF0000; };
  for (int i = 0; i < 3; ++i) draw(painter, surface);
  EXPECT_TRUE(isRed(1300));
  EXPECT_FALSE(isRed(1150));
  const Vector2 home = cards[0]->places.back();
  for (int i = 0; i < 20; ++i) {
    list.m_anchoredPosition.y += 20.25f;
    draw(painter, surface);
    // An unchanged place shows that the card was not drawn anew at the spot it had moved to.
    EXPECT_EQ(cards[0]->places.back(), home);
    // The probe rises by 20 a step and the card by 20.25, so it drifts at most 5 from the centre;
    // near the mask's edge at 1700 it is let off.
    EXPECT_TRUE(isRed(1300 + i * 20 + 20) || 1300 + i * 20 + 20 > 1690);
    EXPECT_FALSE(isRed(1710)) << "beyond its mask";
  }
  EXPECT_TRUE(isRed(1105)) << "the next one has come into view";
  // Where it comes to rest, it is drawn as always.
  for (int i = 0; i < 4; ++i) draw(painter, surface);
  EXPECT_NE(cards[0]->places.back(), home);
  Surface other(1080, 1920);
  Painter fresh;
  draw(fresh, other);
  EXPECT_TRUE(std::equal(surface.row(0), surface.row(1920), other.row(0)));
}

TEST_F(PopupDrawingTest, isMadeReadyOutOfSight) {
  // The flag is shared by all tests, so its old value is put back at the end.
  const bool wasUnlimited = std::exchange(FrameBudget::isUnlimited, true);
  EXPECT_TRUE(m_stage->prepare(m_popup.object())) << "where nobody watches, nothing has to wait";
  FrameBudget::isUnlimited = false;
  m_popup.m_alpha = 0;
  Surface surface(1080, 1920);
  Painter painter;
  int frames = 0;
  for (; !m_stage->prepare(m_popup.object()) && frames < 10; ++frames) draw(painter, surface);
  EXPECT_GT(frames, 0);
  EXPECT_LT(frames, 10);
  // The card was drawn although its popup is fully transparent, and the surface still shows the
  // blue background.
  EXPECT_FALSE(m_card.scales.empty());
  EXPECT_EQ(surface.row(1920 - 500)[500], 0xFF0000FF);
  // Nor does it wait for ever when nothing is drawn.
  SceneObject& other = box(*m_canvas, {500, 500}, {600, 600}).object();
  for (frames = 0; !m_stage->prepare(other) && frames < 100; ++frames) frame();
  EXPECT_LT(frames, 100);
  FrameBudget::isUnlimited = wasUnlimited;
}

}  // namespace
}  // namespace engine
