/*
 * Exercises pools that hand out built objects and take them back for the next user. One pool works
 * from templates at hand; the other works from guids, whose assets arrive in a later frame and are
 * shown by placeholders until then linked but empty. The tests follow a copy from Get through
 * ReturnToPool to the next Get, comparing pointers to see that it is the same one. Assets comes
 * through Injection, and the fixture lays out a template, a picture and a list component to draw
 * on.
 */
#include <gtest/gtest.h>

#include "engine/Files.h"
#include "engine/Hash.h"
#include "engine/World.h"
#include "engine/assets/Assets.h"
#include "engine/canvas/Image.h"
#include "engine/draw/Picture.h"
#include "foundation/Injection.h"
#include "foundation/ManagedPool.h"
#include "support/ConsoleRecorder.h"
#include "support/TemporaryFolder.h"

namespace mirrowen {

class Cell : public PooledInstance {
 public:
  static const ComponentType Type;
  // Counts the calls of the hook below, so a test can see that a return reached the component.
  int returns = 0;

 protected:
  void OnReturnToPool() override { ++returns; }
};
COMPONENT_TYPE(Cell, PooledInstance, ())

class CellList : public Component {
 public:
  static const ComponentType Type;
  TemplateOf<Cell> m_cell;
  TemplateOf<SceneObjectInstancePlaceholder> m_placeholder;
};
// The fields named here are the ones that JSON fills, under keys without the prefix: "cell" goes
// to m_cell.
COMPONENT_TYPE(CellList, Component, (m_cell, m_placeholder))

namespace {

class ManagedPoolTests : public testing::Test {
 protected:
  // The pools are members and so are built before this body maps World and Assets. They can find
  // Assets only later, when they are used.
  ManagedPoolTests() {
    replaceFile(folder.path / "templates/tulip.json", R"({ "name": "tulip", "Cell": {} })");
    Ref<Surface> pixels = make<Surface>(2, 2);
    pixels->savePng((folder.path / "dot.png").string());
    Injection::Map<World>(world);
    Injection::Map<Assets>(make<Assets>(*world, folder.path));
    list = build(R"({ "CellList": {
          "cell": { "name": "cell", "Cell": {}, "RectTransform": { "sizeDelta": [50, 20] } },
          "placeholder": { "SceneObjectInstancePlaceholder": {} }
        } })")
               .find<CellList>();
  }
  ~ManagedPoolTests() override { Injection::DestroyProvider(InjectionContext::Shell); }

  // The template is a temporary that goes at the end of the statement, while the object it made
  // stays in the world's tree under the root.
  SceneObject& build(const std::string& json) {
    return make<Template>(json, folder.path.string())->instantiate(world->root());
  }
  void runFrame() { world->runFrame(TimeSpan::fromSeconds(0.016)); }

  engine::ConsoleRecorder console;
  engine::TemporaryFolder folder;
  Ref<World> world = make<World>();
  // Points to a component in the world's tree, which owns it.
  CellList* list;
  // Needs the world declared above it, since members are initialised in the order of their
  // declaration.
  SceneObject& parent = world->root().createChild("parent");
  Ref<GenericManagedPool> cells = make<GenericManagedPool>(*world);
  Ref<AddressableManagedPool> assets = make<AddressableManagedPool>(*world);
  const Guid tulip = guidOfPath("templates/tulip");
};

TEST_F(ManagedPoolTests, HandsOutReturnedCopiesAsTheirTemplateMadeThem) {
  Cell* cell = cells->Get(list->m_cell, parent);
  EXPECT_EQ(cell->object().parent(), &parent);
  EXPECT_TRUE(cell->running());
  // Size, place and scale are all moved away from the template, so that the reset has something to
  // undo in each of them.
  rectOf(cell->object())->m_sizeDelta = {7, 7};
  rectOf(cell->object())->m_anchoredPosition = {3, 3};
  rectOf(cell->object())->settle();
  cell->object().place.scale = {2, 2, 2};

  cell->ReturnToPool();
  EXPECT_EQ(cell->returns, 1);
  EXPECT_FALSE(cell->running());
  // Returning a copy that is already idle does no harm; the console holds one message afterwards.
  cell->ReturnToPool();
  EXPECT_EQ(console.messages.size(), 1u);

  // The last argument false hands the copy out switched off. It is in use all the same, so the
  // next Get must give another one.
  EXPECT_EQ(cells->Get(list->m_cell, parent, false), cell);
  EXPECT_FALSE(cell->running());
  EXPECT_NE(cells->Get(list->m_cell, parent), cell);
  // The values come from the template again: 50 by 20 instead of 7 by 7, no offset instead of 3,
  // 3, and scale 1 instead of 2.
  RectTransform& rect = *rectOf(cell->object());
  rect.settle();
  EXPECT_EQ(rect.m_sizeDelta, (Vector2{50, 20}));
  EXPECT_EQ(rect.m_anchoredPosition, Vector2());
  EXPECT_EQ(cell->object().place.scale, (Vector3{1, 1, 1}));
}

TEST_F(ManagedPoolTests, ACopyCanBePutWhereItStoodBefore) {
  // The second user gets a reset copy and sets the very position that the first one had set.
  // settle() must keep 30, 40 in both rounds, and not fall back to the template's place or miss
  // the change because the number is an old one.
  for (int user = 0; user < 2; ++user) {
    Cell* cell = cells->Get(list->m_cell, parent);
    cell->object().place.position = {30, 40, 0};
    rectOf(cell->object())->settle();
    EXPECT_EQ(cell->object().place.position, (Vector3{30, 40, 0}));
    cell->ReturnToPool();
  }
}

TEST_F(ManagedPoolTests, LeavesAloneWhatOutlivesItsPool) {
  const Weak<Cell> used = cells->Get(list->m_cell, parent), idle = cells->Get(list->m_cell, parent);
  idle->ReturnToPool();
  // The pool takes its idle copies with it but leaves those in use. Returning one of them later
  // finds no pool, so it just stays under its parent.
  cells.reset();
  EXPECT_FALSE(idle);
  used->ReturnToPool();
  EXPECT_EQ(used->object().parent(), &parent);
}

TEST_F(ManagedPoolTests, APlaceholderShowsItsAssetOnceThatIsLoaded) {
  // Sits on the parent of the placeholder, which is how it notices that something below it still
  // loads.
  auto& tracker = parent.add<PlaceholderLoadTracker>();
  auto* placeholder = assets->GetPlaceholder(tulip, list->m_placeholder, parent);
  int attached = 0;
  const auto note = [&](AbstractInstancePlaceholder&) { ++attached; };
  placeholder->onAttached(tracker, note);
  EXPECT_TRUE(placeholder->IsLoading());
  EXPECT_TRUE(tracker.IsAwaitingPlaceholderLoad());
  // Get does not wait: before the asset has arrived it gives nothing and logs an error.
  EXPECT_EQ(assets->Get<Cell>(tulip, parent), nullptr);
  EXPECT_EQ(console.errors.size(), 1u);

  runFrame();
  ASSERT_TRUE(placeholder->instance());
  EXPECT_EQ(placeholder->instance()->object().parent(), &placeholder->object());
  EXPECT_FALSE(tracker.IsAwaitingPlaceholderLoad());
  // The first call came when the asset was attached. Adding the callback again now, with the
  // instance already there, calls it at once, which makes 2.
  placeholder->onAttached(tracker, note);
  EXPECT_EQ(attached, 2);

  // From now on the asset is there at once; what a placeholder gives back is used again.
  auto* first = placeholder->instance();
  placeholder->ReturnToPool();
  EXPECT_FALSE(placeholder->hasInstance());
  auto* again = assets->GetPlaceholder(tulip, list->m_placeholder, parent);
  EXPECT_EQ(again, placeholder);
  EXPECT_EQ(again->instance(), first);
  // Destroying a placeholder must not destroy what it shows. The instance goes back to its pool,
  // and the next Get hands out the same one.
  again->object().destroy();
  EXPECT_EQ(assets->Get<Cell>(tulip, parent), first);
}

TEST_F(ManagedPoolTests, TakesBackWhatStoodBesideItsPlaceholder) {
  // With "/" as its container the placeholder puts the instance under the top object, here the
  // screen, and not under itself.
  SceneObject& screen = build(R"({ "children": [
    { "SceneObjectInstancePlaceholder": { "containerOverwrite": "/" } } ] })");
  auto* placeholder = screen.children()[0]->find<SceneObjectInstancePlaceholder>();
  assets->LinkPlaceholder(tulip, *placeholder);
  runFrame();
  PooledInstance* instance = placeholder->instance();
  ASSERT_EQ(instance->object().parent(), &screen);

  // Both the placeholder and the instance beside it stand under the screen. The instance must be
  // rescued into the pool before the tree goes, or the pointer compared below would dangle.
  screen.destroy();
  EXPECT_EQ(assets->Get<Cell>(tulip, parent), instance);
  instance->ReturnToPool();
  EXPECT_FALSE(instance->running());
}

TEST_F(ManagedPoolTests, NobodyWaitsForAnAssetThatIsMissing) {
  auto& tracker = parent.add<PlaceholderLoadTracker>();
  int told = 0;
  // The tracker tells of the end of the waiting even though nothing arrived, so whoever waits for
  // it is not stuck.
  tracker.onPlaceholderAction.add(tracker, [&](PlaceholderLoadTracker&) { ++told; });
  auto* placeholder = assets->GetPlaceholder(guidOfPath("templates/nothing"), list->m_placeholder, parent);
  runFrame();
  EXPECT_FALSE(placeholder->IsLoading());
  EXPECT_FALSE(tracker.IsAwaitingPlaceholderLoad());
  EXPECT_EQ(told, 1);

  // The guid is made from the path alone, so it stays the same once the file exists. Refresh makes
  // Assets look again, the first Register starts a new load, and the second finds it ready after
  // the frame.
  replaceFile(folder.path / "templates/nothing.json", R"({ "name": "nothing", "Cell": {} })");
  Injection::Need<Assets>().Refresh();
  assets->Register(guidOfPath("templates/nothing"));
  runFrame();
  EXPECT_TRUE(assets->Register(guidOfPath("templates/nothing"))->IsReady()) << "it has arrived since";
}

TEST_F(ManagedPoolTests, APicturePlaceholderFillsTheImageBesideIt) {
  SceneObject& object = build(R"({ "Image": {}, "SpriteInstancePlaceholder": {} })");
  auto* placeholder = object.find<SpriteInstancePlaceholder>();
  assets->LinkPlaceholder(guidOfPath("dot"), *placeholder);
  runFrame();
  // The 2 is the width of dot.png, which the fixture wrote. Unlinking takes the picture out of the
  // image again.
  EXPECT_EQ(object.find<Image>()->m_picture->width(), 2);
  placeholder->Unlink();
  EXPECT_FALSE(object.find<Image>()->m_picture);
}

TEST_F(ManagedPoolTests, AWrapperFindsThePartOfWhatIsAttached) {
  const Ref<ComponentInstanceWrapper<Cell>> wrapper = make<ComponentInstanceWrapper<Cell>>(parent, "prize");
  assets->LinkPlaceholder(tulip, *wrapper->placeholder());
  // Null until the asset is attached, so callers must be ready for that.
  EXPECT_EQ(wrapper->InstanceComponent(), nullptr);
  runFrame();
  EXPECT_NE(wrapper->InstanceComponent(), nullptr);
}

TEST_F(ManagedPoolTests, APlaceholderTellsOfEachLinkBeforeItShowsAnything) {
  // Without a template the pool makes a plain placeholder itself. It is linked within this call,
  // before the listener below is added, so that first link is not counted.
  auto* placeholder = assets->GetPlaceholder(tulip, parent);
  runFrame();
  ASSERT_TRUE(placeholder->instance());
  EXPECT_EQ(rectOf(placeholder->object())->m_anchorMax, (Vector2{1, 1}));

  int links = 0;
  placeholder->onLinked.add(parent, [&](AbstractInstancePlaceholder& linked) {
    EXPECT_TRUE(linked.IsLoading() && !linked.hasInstance());
    // The asset is loaded by now, so the first link heard shows its instance at once. The second
    // is undone from within the callback, and the placeholder must then stay empty instead of
    // attaching anyway.
    if (++links == 2) linked.Unlink();
  });
  for (const bool shows : {true, false}) {
    placeholder->ReturnToPool();
    EXPECT_EQ(assets->GetPlaceholder(tulip, parent), placeholder);
    EXPECT_EQ(placeholder->hasInstance(), shows);
  }
  EXPECT_EQ(links, 2);
}

TEST_F(ManagedPoolTests, APoolTellsOfEachNewCopyOnceAndOfEachReturn) {
  const Ref<SceneObjectPool> pool = make<SceneObjectPool>(list->m_cell, parent);
  std::string heard;
  pool->onInstanceCreation.add(parent, [&](PooledInstance&) { heard += "new "; });
  // "back " means that the copy was still running when the listener was told, so listeners hear of
  // a return before the copy is switched off.
  pool->onInstanceReset.add(parent,
                            [&](PooledInstance& copy) { heard += copy.running() ? "back " : "off "; });
  for (int user = 0; user < 2; ++user) {
    PooledInstance& copy = pool->Get();
    // This Get takes neither a parent nor a switch, so the caller sets both.
    copy.object().setParent(parent);
    copy.object().setActive(true);
    copy.ReturnToPool();
  }
  // The second user gets the copy of the first, so "new " appears once and "back " twice.
  EXPECT_EQ(heard, "new back back ");
}

}  // namespace
}  // namespace mirrowen
