/*
 * Checks that an event stays sound when its listeners change it while it is raised. Listeners add
 * and remove others, free an owner, free the sender itself or stop listening everywhere, and the
 * strings and counters show who was still called.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/Event.h"

namespace engine {
namespace {

TEST(Event, RaisesToWhoListenedWhenItBegan) {
  Event<> event;
  Object changes, removed, late;
  Ref<Object> freed = make<Object>();
  std::string heard;
  event.add(changes, [&] {
    heard += "first ";
    event.remove(changes);
    event.remove(removed);
    event.add(late, [&] { heard += "late "; });
    freed.reset();
  });
  event.add(removed, [&] { heard += "removed "; });
  event.add(*freed, [&] { heard += "freed "; });
  event.raise();
  // A removal during the raise counts from the next one, so "removed" is still heard. A freed
  // owner is skipped at once, as its listener might use it.
  EXPECT_EQ(heard, "first removed ");
  heard.clear();
  event.raise();
  EXPECT_EQ(heard, "late ");
}

TEST(Event, SurvivesTheEndOfItsSender) {
  struct Sender : Object {
    Event<int> moved;
  };
  Ref<Sender> sender = make<Sender>();
  Object owner;
  int sum = 0;
  // Frees the event in the middle of its own raise; the second listener must still get the 3.
  sender->moved.add(owner, [&](int) { sender.reset(); });
  sender->moved.add(owner, [&](int by) { sum += by; });
  sender->moved.raise(3);
  EXPECT_EQ(sum, 3);
  EXPECT_FALSE(sender);
}

TEST(Event, WhoStopsListeningHearsNobodyAndMayBeginAnew) {
  Event<> first, second;
  Object owner, other;
  int heard = 0;
  for (Event<>* event : {&first, &second, &second}) event->add(owner, [&] { ++heard; });
  first.add(other, [&] { owner.stopListening(); });
  first.raise();
  second.raise();
  EXPECT_EQ(heard, 1);
  // One call ended the owner's listening at both events, including its two entries here.
  EXPECT_TRUE(second.empty());
  second.add(owner, [&] { ++heard; });
  second.raise();
  EXPECT_EQ(heard, 2);
}

}  // namespace
}  // namespace engine
