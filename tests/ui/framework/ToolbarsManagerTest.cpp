/*
 * Checks that toolbars follow the list pushed last and are switched only where the wanted set
 * changes. The fixture registers two toolbars, each a definition with its element, and counts how
 * often one is shown. Lists are then pushed and popped, in and out of order.
 */
#include "ui/ScreenFixture.h"
#include "ui/framework/BaseLayerElement.h"
#include "ui/framework/ToolbarsManager.h"

namespace mirrowen {
namespace {

class ToolbarsManagerTest : public ScreenTest {
 protected:
  struct Toolbar {
    ToolbarDefinition definition;
    BaseLayerElement* element;
  };

  ToolbarsManagerTest() {
    for (Toolbar* toolbar : {&top, &bottom}) {
      toolbar->element = &world->root().createChild("toolbar").add<BaseLayerElement>();
      toolbar->element->onShow.add(*world, [this](IUiShowHide&) { ++shows; });
      manager.RegisterToolbar(toolbar->definition, *toolbar->element);
    }
  }

  bool isSeen(const Toolbar& toolbar) const { return toolbar.element->isShown(); }

  ToolbarsManager manager;
  Toolbar top, bottom;
  int shows = 0;
};

TEST_F(ToolbarsManagerTest, ShowsWhatTheTopmostScreenWantsWithTheLeastSwitching) {
  // A null and a repeated entry are both accepted.
  const ToolbarsListValidator both({&top.definition, &bottom.definition, nullptr, &top.definition});
  const ToolbarsListValidator reversed({&bottom.definition, &top.definition}), one({&top.definition});
  manager.Push(both);
  manager.Push(reversed);
  // The same toolbars in another order cause no new showing.
  EXPECT_EQ(shows, 2);
  manager.Push(one);
  EXPECT_TRUE(isSeen(top) && !isSeen(bottom));
  // A list below the topmost can be taken out without any visible change.
  manager.Pop(both);
  EXPECT_TRUE(isSeen(top) && !isSeen(bottom));
  manager.Pop(one);
  EXPECT_TRUE(isSeen(top) && isSeen(bottom));
  // Only the bottom toolbar had to come back, so the count rises by one.
  EXPECT_EQ(shows, 3);
  // Nobody asked for it: all stays as it is.
  EXPECT_THROW(manager.Pop(one), std::logic_error);
  EXPECT_TRUE(isSeen(top) && isSeen(bottom));
  // Lists match by content, not order: of the two lists with both toolbars one is left, and this
  // removes it.
  manager.Pop(both);
  EXPECT_FALSE(isSeen(top) || isSeen(bottom));
}

}  // namespace
}  // namespace mirrowen
