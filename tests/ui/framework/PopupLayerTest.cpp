/*
 * Checks the popup layer as a stack: which popups are seen, in which order, and where taps are
 * caught. The fixture initializes the screen and shows its layers first, since popups come only
 * with their layer. Tests add popups, set their flags, and read the result as a short text in
 * which "|" stands for the bar that catches taps, so "a|b" means that b can be tapped and a
 * cannot.
 */
#include "engine/canvas/Image.h"
#include "ui/ScreenFixture.h"
#include "ui/framework/PopupBase.h"
#include "ui/framework/PopupUILayer.h"
#include "ui/framework/UILayerDefinition.h"

namespace mirrowen {
namespace {

class PopupLayerTests : public ScreenTest {
 protected:
  PopupLayerTests() {
    screen->Initialize();
    screen->ShowAllLayers();
    layer = dynamic_cast<PopupUILayer*>(screen->GetLayer(DefaultLayers::Popups));
  }

  PopupBase& add(const std::string& name, bool pushToBottom = false) {
    PopupBase& popup = world->root().createChild(name).add<PopupBase>();
    // The size leaves room around the popup: (540, 960) hits it and (50, 50) misses it.
    needRect(popup.object()).m_sizeDelta = {200, 200};
    popup.object().add<Image>();
    screen->AddPopup(popup, DefaultLayers::Popups, pushToBottom);
    return popup;
  }
  // The popups that can be seen, the lowest first, with a bar where taps are caught.
  std::string seen() {
    frames(6);
    std::string names;
    for (const Ref<SceneObject>& child : layer->object().children()) {
      // A child without a PopupBase is taken to be the bar; inactive children are left out.
      if (child->activeSelf()) names += child->find<PopupBase>() ? child->name : "|";
    }
    return names;
  }

  PopupUILayer* layer;
};

TEST_F(PopupLayerTests, GivesBackWhatLiesBelow) {
  PopupBase& a = add("a");
  PopupBase& b = add("b");
  EXPECT_EQ(seen(), "|b");
  // Both were added before a frame ran, so a never began to show and is not Hidden. b was seen
  // before c covered it, so it is.
  EXPECT_EQ(a.state(), UiShowHideState::None);
  PopupBase& c = add("c");
  EXPECT_EQ(seen(), "|c");
  EXPECT_EQ(b.state(), UiShowHideState::Hidden);
  c.Close();
  EXPECT_EQ(seen(), "|b");
  // One that is destroyed without a word leaves the stack too.
  b.object().destroy();
  EXPECT_EQ(seen(), "|a");
  a.Close();
  EXPECT_EQ(seen(), "");
}

TEST_F(PopupLayerTests, ShowsThroughAndLetsTapsThrough) {
  add("a");
  PopupBase& b = add("b");
  b.showUnderlyingPopups = true;
  EXPECT_EQ(seen(), "a|b");
  PopupBase& c = add("c");
  c.showUnderlyingPopups = c.allowTapThrough = true;
  // c lets taps through, so the bar stays under b. Once b is gone, a is the lowest that may be
  // tapped, and the bar moves below it.
  EXPECT_EQ(seen(), "a|bc");
  b.Close();
  EXPECT_EQ(seen(), "|ac");
}

TEST_F(PopupLayerTests, LetsPopupsWaitInTheOrderTheyCame) {
  PopupBase& top = add("top");
  // Each popup pushed to the bottom goes below those already waiting, so the first one pushed is
  // the first to come up.
  PopupBase& first = add("first", true);
  PopupBase& second = add("second", true);
  EXPECT_EQ(seen(), "|top");
  top.Close();
  EXPECT_EQ(seen(), "|first");
  // One that shows what lies below it does so from above.
  first.showUnderlyingPopups = true;
  add("third", true);
  // It closes without ever having been seen, which leaves the third directly below the first.
  second.Close();
  EXPECT_EQ(seen(), "third|first");
}

TEST_F(PopupLayerTests, BringsTheTopPopupBackWithTheLayer) {
  add("a");
  add("b");
  EXPECT_EQ(seen(), "|b");
  layer->Hide();
  EXPECT_EQ(seen(), "");
  // A popup added while the layer is hidden still goes on top and is the one that returns.
  add("c");
  EXPECT_EQ(seen(), "");
  layer->Show();
  EXPECT_EQ(seen(), "|c");
}

TEST_F(PopupLayerTests, KeepsTapsFromWhatLiesBehind) {
  PopupBase& popup = add("popup");
  frames(4);
  // The bar catches taps beside the popup, but the search finds no popup there.
  EXPECT_TRUE(screen->WillInterceptInput({50, 50}));
  EXPECT_EQ(screen->RaycastSearch<PopupBase>({540, 960}), &popup);
  EXPECT_EQ(screen->RaycastSearch<PopupBase>({50, 50}), nullptr);
  popup.Close();
  frames(4);
  EXPECT_FALSE(screen->WillInterceptInput({540, 960}));
}

TEST_F(PopupLayerTests, TakesNothingButPopups) {
  auto& element = world->root().createChild("element").add<BaseLayerElement>();
  // A refused element must not stay in the list.
  EXPECT_THROW(screen->AddElement(DefaultLayers::Popups, element), std::invalid_argument);
  EXPECT_TRUE(layer->GetElements().empty());
}

}  // namespace
}  // namespace mirrowen
