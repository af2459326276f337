/*
 * Checks that whoever points to an entity lets go of it when the entity raises onDestroyed.
 * Tulip::end raises that event but leaves the object alive in the fixture, so tests can compare
 * addresses after a loss and use an ended entity again. The rule is followed through a lock
 * counter, a single reference, lists and components.
 */
#include <gtest/gtest.h>

#include "foundation/EntityReference.h"
#include "foundation/LockRefCounter.h"

namespace mirrowen {
namespace {

struct Tulip : Entity {
  void end() { onDestroyed.raise(*this); }
};

class EntityReferenceTests : public testing::Test {
 protected:
  struct Listener : Object {
  } listener;
  Tulip a, b;
};

TEST_F(EntityReferenceTests, ALockIsFreedByTheEndOfItsHolders) {
  LockRefCounter lock;
  LockObject tween("tween");
  std::vector<Entity*> lost;
  lock.onLostOwner.add(listener, [&](Entity& entity) {
    // The lock has already let go of the entity when it tells of the loss.
    EXPECT_FALSE(lock.IsRetainedBy(entity));
    lost.push_back(&entity);
  });
  lock.Retain(a);
  lock.Retain(a);
  lock.Retain(b);
  lock.Retain(tween);
  {
    LockObject brief("brief");
    lock.Retain(brief);
    // a is retained twice but counts once: a, b, tween and brief make 4. At the end of its block
    // brief leaves the count by itself.
    EXPECT_EQ(lock.retainCount(), 4);
  }
  lock.Release(b);
  b.end();
  EXPECT_EQ(lock.retainCount(), 2);
  a.end();
  EXPECT_EQ(lock.retainCount(), 1);
  // Only a is reported. b was released before its end, and the end of brief lowers the count
  // without a call to this listener.
  EXPECT_EQ(lost, std::vector<Entity*>{&a});
  lock.Retain(b);
  // Also stops watching the holders, so the end of b is no second loss.
  lock.ReleaseAll();
  b.end();
  EXPECT_EQ(lock.retainCount(), 0);
  EXPECT_EQ(lost.size(), 1u);
}

TEST_F(EntityReferenceTests, AReferenceMayGoWithItsEntity) {
  auto reference = std::make_unique<EntityReference<Tulip>>(&a);
  // Destroys the reference from inside its own event, with a.end() still running. After this call
  // nothing may touch the reference's members.
  reference->onReferenceLost.add(listener, [&](auto&, Tulip&) { reference.reset(); });
  a.end();
  EXPECT_FALSE(reference);
}

TEST_F(EntityReferenceTests, AReferenceTellsOfItsChangesAndLosses) {
  EntityReference<Tulip> reference(&a);
  std::string heard;
  const auto name = [&](Tulip* tulip) { return tulip == &a ? "a" : tulip == &b ? "b" : "-"; };
  reference.onReferenceChanged.add(
      listener, [&](auto&, Tulip* from, Tulip* to) { heard += std::string(name(from)) + name(to) + " "; });
  reference.onReferenceLost.add(listener, [&](auto& changed, Tulip& lost) {
    heard += std::string(name(&lost)) + " lost, " + name(changed.value()) + " left ";
  });
  // Setting the same value again is no change and leaves no trace in heard.
  reference.setValue(&a);
  reference.setValue(&b);
  a.end();
  b.end();
  // After the change to b, the end of a goes unnoticed. The end of b is told as a loss first, with
  // the value already empty, and then as a change from b to nothing.
  EXPECT_EQ(heard, "ab b lost, - left b- ");
}

TEST_F(EntityReferenceTests, AListDropsEveryPlaceOfALostEntity) {
  EntityReferenceList<Tulip> list;
  int losses = 0;
  list.onReferenceLost.add(listener, [&](Tulip&) { ++losses; });
  list.AddRange({&a, &b, &a, &a});
  // Takes out the first place only, so {a, b, a, a} becomes {b, a, a}. The end of a then clears
  // both places that are left but counts as one loss.
  EXPECT_TRUE(list.Remove(a));
  EXPECT_EQ(list.entities(), (std::vector<Tulip*>{&b, &a, &a}));
  a.end();
  EXPECT_EQ(list.entities(), std::vector<Tulip*>{&b});
  EXPECT_EQ(losses, 1);
  EXPECT_FALSE(list.Remove(a));
  list.Clear();
  b.end();
  EXPECT_EQ(losses, 1);
}

TEST_F(EntityReferenceTests, AComponentIsEmptiedInSilence) {
  struct Target : AbstractEntityComponent<Tulip> {
    using AbstractEntityComponent::m_entity;
  } target;
  int changes = 0;
  target.setEntity(&a);
  target.m_entity.onReferenceChanged.add(listener, [&](auto&...) { ++changes; });
  // Unlike setValue or a loss, this empties the reference without raising onReferenceChanged.
  target.Reset();
  EXPECT_EQ(target.entity(), nullptr);
  EXPECT_EQ(changes, 0);

  AbstractEntityCollectionComponent<Tulip> targets;
  EXPECT_TRUE(targets.AddEntity(a));
  // A collection refuses an entity it already has, whereas the list above keeps duplicates.
  EXPECT_FALSE(targets.AddEntity(a));
  a.end();
  EXPECT_EQ(targets.count(), 0u);
}

TEST_F(EntityReferenceTests, AListWatchesWhatIsPutInItsMiddle) {
  EntityReferenceList<Tulip> list;
  list.setEntities({&a, &a});
  list.Insert(1, b);
  EXPECT_EQ(list.entities(), (std::vector<Tulip*>{&a, &b, &a}));
  EXPECT_EQ(list.IndexOf(b), 1);
  // Takes one of the two places of a. The list must go on watching a for the other one, or the
  // last a.end() would leave it behind.
  list.RemoveAt(0);
  b.end();
  EXPECT_EQ(list.entities(), std::vector<Tulip*>{&a});
  EXPECT_EQ(list.IndexOf(b), -1);
  a.end();
  EXPECT_EQ(list.count(), 0u);
}

}  // namespace
}  // namespace mirrowen
