/*
 * Checks what entities, groups, reactive systems and indexes tell and hold while their listeners
 * change the very things they hear about. A change to a component passes through the groups in the
 * order they were made, then to the context's own listeners. Changes made inside a listener are
 * told after the one being told, so everybody hears the same sequence. Destroyed entities can
 * still be asked about during the frame, and endFrame closes it. The fixture writes what it hears
 * into one string, which makes the order itself the thing compared.
 */
#include <gtest/gtest.h>

#include <map>
#include <random>
#include <string>

#include "engine/entities/EntitySystem.h"

namespace engine {
namespace {

struct Position {
  int32_t x = 0;
};
struct Owner {
  Weak<Entity> entity;
};
// Components without data serve as flags: setting one that is already there is told to nobody.
struct Selected {};
struct Dead {};
class Item : public EntityWith<Position, Owner, Selected, Dead> {};
using ItemMatcher = Matcher<Item>;

class EntitiesTest : public testing::Test {
 protected:
  // Writes down all that a group tells.
  void listen(const std::string& name, const Group<Item>& group) {
    group.onEntityAdded.add(listener, [this, name](Item&, const ComponentChange&) { heard += name + "+ "; });
    group.onEntityRemoved.add(listener,
                              [this, name](Item&, const ComponentChange&) { heard += name + "- "; });
  }

  EntityContext<Item> context;
  // Declared after the context, so it is destroyed first and its subscriptions end with it, before
  // the context is torn down.
  Object listener;
  std::string heard;
  // The order of these two fields matters: placed is made first and so is told first, which the
  // expected strings rely on.
  const Group<Item>& placed = context.GetGroup(ItemMatcher().AllOf<Position>());
  const Group<Item>& alive = context.GetGroup(ItemMatcher().AllOf<Position>().NoneOf<Dead>());
};

TEST_F(EntitiesTest, GroupsTellInTheOrderInWhichTheyWereMade) {
  // Subscribed in the opposite order to that of the groups, to show that the order of subscribing
  // between groups doesn't count.
  listen("alive", alive);
  listen("placed", placed);
  context.onComponentChanged.add(listener, [this](Item&, const ComponentChange& change) {
    heard += change.isReplaced() ? "replaced " : change.current<AnyComponent>() ? "added " : "removed ";
  });
  Item& item = context.CreateEntity();
  item.add<Position>(1);
  // Replacing a value takes the entity out of each group that watches it and puts it back, so a
  // listener sees the old and the new value in turn.
  item.set<Position>(2);
  item.set<Dead>();
  item.set<Dead>();
  // Announcing tells of a replacement without a new value. The item is Dead by now, so only placed
  // tells of it.
  item.announce<Position>();
  // Both components go one by one, hence "removed" twice, but only Position moves a group. The
  // second Destroy does nothing.
  item.Destroy();
  item.Destroy();
  EXPECT_EQ(heard,
            "placed+ alive+ added "
            "placed- placed+ alive- alive+ replaced "
            "alive- added "
            "placed- placed+ replaced "
            "placed- removed removed ");
}

TEST_F(EntitiesTest, AListenerMayDestroyTheEntity) {
  // Subscribed before the others, so the item is destroyed before they have heard of its arrival.
  // They still hear both additions first and the removals afterwards.
  placed.onEntityAdded.add(listener, [](Item& item, const ComponentChange&) { item.Destroy(); });
  listen("placed", placed);
  listen("alive", alive);
  Item& item = context.CreateEntity();
  const EntityHandle<Item> seen(&item);
  item.add<Position>(1);
  EXPECT_EQ(heard, "placed+ alive+ placed- alive- ");
  EXPECT_FALSE(seen);
  EXPECT_FALSE(item.isEnabled());
  // The counts are unsigned, so a sum of 0 means that each of them is 0.
  EXPECT_EQ(context.count() + placed.count() + alive.count(), 0u);
  // On a destroyed entity, adding and setting do nothing, while get throws because there is no
  // component to refer to.
  item.add<Position>(2);
  item.set<Dead>();
  EXPECT_TRUE(item.components().none());
  EXPECT_THROW(item.get<Position>(), std::logic_error);
}

TEST_F(EntitiesTest, AListenerMayRemoveTheComponent) {
  placed.onEntityAdded.add(listener, [](Item& item, const ComponentChange&) { item.remove<Position>(); });
  listen("placed", placed);
  listen("alive", alive);
  context.CreateEntity().add<Position>(1);
  EXPECT_EQ(heard, "placed+ alive+ placed- alive- ");
  EXPECT_EQ(placed.count(), 0u);
}

TEST_F(EntitiesTest, AListenerMayAddOthersAndMakeGroups) {
  placed.onEntityAdded.add(listener, [this](Item& item, const ComponentChange&) {
    item.add<Owner>(&item);
    item.set<Dead>();
    // The group is made while the item is Dead and so holds it from the start: "dead- " is heard
    // without a "dead+ " before it.
    listen("dead", context.GetGroup(ItemMatcher().AllOf<Dead>()));
    item.remove<Dead>();
  });
  listen("alive", alive);
  Item& item = context.CreateEntity();
  item.add<Position>(1);
  EXPECT_EQ(heard, "alive+ alive- alive+ dead- ");
  EXPECT_EQ(item.get<Owner>().entity, &item);
}

// Follows a group by what it tells, and fails on whatever doesn't fit what it was told before.
struct Mirror : Object {
  // Keeps its own copy of the group from events alone. An addition must be new, and a removal must
  // carry the value noted at the addition, which fails if events are lost, doubled, swapped or
  // told with a later value.
  explicit Mirror(const Group<Item>& group) : group(group) {
    group.onEntityAdded.add(*this, [this](Item& item, const ComponentChange& change) {
      EXPECT_TRUE(positions.emplace(&item, item.has<Position>() ? item.get<Position>().x : -1).second);
      if (auto* position = change.current<Position>()) {
        EXPECT_EQ(position, item.find<Position>());
      }
    });
    group.onEntityRemoved.add(*this, [this](Item& item, const ComponentChange& change) {
      const auto found = positions.find(&item);
      ASSERT_NE(found, positions.end());
      if (auto* position = change.previous<Position>()) {
        EXPECT_EQ(position->x, found->second);
      }
      positions.erase(found);
    });
  }
  void check() const {
    // Equal sizes and every member found together mean that both sets are the same.
    EXPECT_EQ(positions.size(), group.count());
    for (Item* item : group.GetEntities()) EXPECT_TRUE(positions.contains(item));
  }

  const Group<Item>& group;
  std::map<Item*, int32_t> positions;
};

TEST_F(EntitiesTest, EverybodyHearsOfAllChangesWhateverListenersDo) {
  const Group<Item>& any = context.GetGroup(ItemMatcher().AnyOf<Position, Selected>());
  // A fixed seed repeats the same course on every run.
  std::mt19937 random(7);
  int depth = 0, changes = 0;
  const auto changeSomething = [&](Item& item) {
    ++changes;
    switch (random() % 8) {
      case 0:
        return item.Destroy();
      case 1:
        return item.remove<Position>();
      case 2:
        return item.setFlag<Dead>(random() % 2);
      case 3:
        return item.setFlag<Selected>(random() % 2);
      case 4:
        return item.announce<Position>();
      case 5:
        return void(context.CreateEntity().add<Position>(int32_t(random() % 100)));
      default:
        return item.set<Position>(int32_t(random() % 100));
    }
  };
  const auto meddle = [&](Item& item, const ComponentChange&) {
    // A listener acts one time in three and at most four levels deep, or changes could set off
    // changes without end.
    if (depth == 4 || random() % 3) return;
    ++depth;
    changeSomething(random() % 3 ? item : *context.GetEntities()[random() % context.count()]);
    --depth;
  };
  // Two mirrors subscribe before the meddling listeners and two after them, so one pair hears each
  // event before it is meddled with and the other after.
  Mirror first(placed), second(alive);
  for (const Group<Item>* group : {&placed, &alive, &any}) {
    group->onEntityAdded.add(listener, meddle);
    group->onEntityRemoved.add(listener, meddle);
  }
  Mirror third(placed), fourth(alive);
  for (int i = 0; i < 20000; ++i) {
    if (context.count() < 10) context.CreateEntity().add<Position>(i);
    // A listener may have destroyed the new entity already, so the count is asked again before it
    // divides.
    if (context.count() > 0) changeSomething(*context.GetEntities()[random() % context.count()]);
    context.endFrame();
  }
  for (const Mirror* mirror : {&first, &second, &third, &fourth}) mirror->check();
  // The loop itself makes at most 20000 changes, so over 10000 must come from within listeners.
  EXPECT_GT(changes, 30000);
}

TEST_F(EntitiesTest, ANewEntityInTheSamePlaceIsAnotherOne) {
  std::map<Item*, EntityHandle<Item>> seen;
  [[maybe_unused]] int reused = 0;
  for (int i = 0; i < 1000; ++i) {
    Item& item = context.CreateEntity();
    const auto [known, isNew] = seen.try_emplace(&item, &item);
    if (!isNew) {
      ++reused;
      // The address is known, but the old handle must not take the new entity for the one it was
      // made for.
      EXPECT_FALSE(known->second);
      known->second = &item;
    }
    item.Destroy();
    context.endFrame();
  }
#if !__has_feature(address_sanitizer)
  // The address sanitizer holds freed memory back, so reuse can't be counted on there.
  EXPECT_GT(reused, 0);
#endif
}

// Destroys the whole board when something dies.
struct Disaster final : ReactiveSystem<Item> {
  explicit Disaster(EntityContext<Item>& context) : context(context) {
    m_collector.watch(context.GetGroup(ItemMatcher().AllOf<Dead>()));
  }
  bool Filter(Item& item) override { return item.has<Dead>(); }
  void Execute(const std::vector<Item*>& items) override {
    context.DestroyAllEntities();
    // The pointers were collected before everything was destroyed; they must stay readable here,
    // with the entity disabled and its components gone.
    for (Item* item : items) lost += !item->isEnabled() && !item->find<Position>();
  }
  EntityContext<Item>& context;
  int lost = 0;
};

struct Undertaker final : ReactiveSystem<Item> {
  explicit Undertaker(EntityContext<Item>& context) {
    m_collector.watch(context.GetGroup(ItemMatcher().AllOf<Position>()), GroupEvent::Removed);
  }
  // A replaced Position also tells of a removal, so entities that have one again are left out.
  bool Filter(Item& item) override { return !item.has<Position>(); }
  void Execute(const std::vector<Item*>& items) override { buried += items.size(); }
  size_t buried = 0;
};

TEST_F(EntitiesTest, AllEntitiesMayEndDuringAnUpdate) {
  const Ref<Disaster> disaster = make<Disaster>(context);
  const Ref<Undertaker> undertaker = make<Undertaker>(context);
  const auto runFrame = [&] {
    // The order matters: Undertaker runs after Disaster and buries in the same frame what that
    // destroyed.
    for (System* system : std::initializer_list<System*>{disaster.get(), undertaker.get()}) system->Execute();
    context.endFrame();
  };
  for (int i = 0; i < 63; ++i) context.CreateEntity().add<Position>(i);
  // Setting Dead doesn't change who is in placed, so its list can be walked meanwhile.
  for (Item* item : placed.GetEntities()) item->set<Dead>();
  runFrame();
  EXPECT_EQ(disaster->lost, 63);
  EXPECT_EQ(undertaker->buried, 63u);
  // Nothing has changed since, so a count that stays at 63 shows that collected entities are
  // handed over once.
  runFrame();
  EXPECT_EQ(undertaker->buried, 63u);
}

TEST_F(EntitiesTest, AnEntityMayEndWhileItIsMadeOrEnds) {
  context.onEntityCreated.add(listener, [](Item& item) { item.Destroy(); });
  // Destroying again from here must not recurse. A component added this late is still told, and
  // removed again with the rest.
  context.onEntityWillBeDestroyed.add(listener, [](Item& item) {
    item.Destroy();
    item.add<Position>(3);
  });
  listen("placed", placed);
  EXPECT_FALSE(context.CreateEntity().isEnabled());
  EXPECT_EQ(heard, "placed+ placed- ");
  EXPECT_EQ(context.count(), 0u);
}

TEST_F(EntitiesTest, AListenerMayGoWhileOthersHear) {
  auto brief = std::make_unique<Object>();
  // The next subscription belongs to the object deleted here, so it must not be called, not even
  // for the event now being told.
  placed.onEntityAdded.add(listener, [&](Item&, const ComponentChange&) { brief.reset(); });
  placed.onEntityAdded.add(*brief, [&](Item&, const ComponentChange&) { ADD_FAILURE(); });
  placed.onEntityAdded.add(listener,
                           [&](Item&, const ComponentChange&) { placed.onEntityAdded.remove(listener); });
  Item& item = context.CreateEntity();
  item.add<Position>(1);
  item.set<Position>(2);
}

TEST_F(EntitiesTest, AnErrorInAListenerStopsNobodyElse) {
  placed.onEntityAdded.add(listener,
                           [](Item&, const ComponentChange&) { throw std::runtime_error("off the board"); });
  // The entity has no Owner, so get throws in the middle of its destruction, which must be
  // completed all the same.
  context.onEntityWillBeDestroyed.add(listener, [](Item& item) { item.get<Owner>(); });
  listen("alive", alive);
  Item& item = context.CreateEntity();
  item.add<Position>(-1);
  item.Destroy();
  EXPECT_EQ(heard, "alive+ alive- ");
  EXPECT_EQ(context.count() + placed.count(), 0u);
}

TEST_F(EntitiesTest, AnIndexFindsTheLastWithAValue) {
  EntityIndex<Item, &Position::x> byPlace(context);
  Item& a = context.CreateEntity();
  Item& b = context.CreateEntity();
  a.add<Position>(1);
  b.add<Position>(1);
  EXPECT_EQ(byPlace.find(1), &b);
  a.set<Position>(2);
  // Both had the value 1 and b took the place last, so a's leaving must not clear b's entry.
  EXPECT_EQ(byPlace.find(1), &b);
  EXPECT_EQ(byPlace.find(2), &a);
  b.Destroy();
  EXPECT_EQ(byPlace.find(1), nullptr);
}

TEST_F(EntitiesTest, FindsAnEntityByItsNumberUntilItEnds) {
  std::vector<Item*> items;
  for (int i = 0; i < 5; ++i) items.push_back(&context.CreateEntity());
  items[1]->Destroy();
  items[4]->Destroy();
  // Numbers count up from 0 in order of creation; -1 and 5 were never given out and find nothing,
  // like the destroyed 1 and 4.
  for (int i = -1; i < 6; ++i) {
    const bool isThere = i == 0 || i == 2 || i == 3;
    EXPECT_EQ(context.GetEntityWithId(i), isThere ? items[size_t(i)] : nullptr);
  }
}

}  // namespace
}  // namespace engine
