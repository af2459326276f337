/*
 * Checks how a bus passes on an event: to its own listeners for the named class, in the order they
 * were added, and then to the buses nested in it. Each listener adds a word to heard, so one
 * comparison shows who was told, how often and in which order.
 */
#include <gtest/gtest.h>

#include "foundation/EventDispatcher.h"

namespace mirrowen {
namespace {

struct Rain : IEvent {};
struct Storm : Rain {};

class EventDispatcherTests : public testing::Test {
 protected:
  template <class T>
  void note(EventDispatcher& bus, const Object& owner, std::string word) {
    bus.Add<T>(owner, [this, word](const T&) { heard += word + " "; });
  }

  struct Owner : Object {
  } a, b;
  Ref<EventDispatcher> meta = make<EventDispatcher>(), shell = make<EventDispatcher>();
  std::string heard;
};

TEST_F(EventDispatcherTests, TellsTheNamedClassThenTheNestedBuses) {
  meta->AddDispatcher(*shell);
  // Nesting the same bus twice has no further effect: "shell" is heard once per event.
  meta->AddDispatcher(*shell);
  note<Rain>(*shell, a, "shell");
  note<Rain>(*meta, a, "one");
  note<Storm>(*meta, a, "storm");
  note<Rain>(*meta, b, "two");
  meta->Dispatch(Rain());
  EXPECT_EQ(heard, "one two shell ");

  heard.clear();
  // The class named in the call decides, not that of the object. A Storm sent as Rain reaches the
  // Rain listeners only, and one sent as Storm does not reach them, although Storm derives from
  // Rain.
  meta->Dispatch<Rain>(Storm());
  meta->Dispatch(Storm());
  EXPECT_EQ(heard, "one two shell storm ");

  heard.clear();
  // Takes away "one" only; the listener that a has on the nested bus stays.
  meta->Remove<Rain>(a);
  shell->Dispatch(Rain());
  meta->RemoveDispatcher(*shell);
  meta->Dispatch(Rain());
  EXPECT_EQ(heard, "shell two ");
}

TEST_F(EventDispatcherTests, HearsListenersAddedMeanwhileOnlyNextTime) {
  meta->Add<Rain>(a, [&](const Rain&) {
    // heard is empty only during the first event, so "late" is added once and first speaks in the
    // second.
    if (heard.empty()) note<Rain>(*meta, b, "late");
    heard += "early ";
  });
  meta->Dispatch(Rain());
  EXPECT_EQ(heard, "early ");
  meta->Dispatch(Rain());
  EXPECT_EQ(heard, "early early late ");
}

TEST_F(EventDispatcherTests, SurvivesAListenerThatEndsTheBus) {
  meta->AddDispatcher(*shell);
  note<Rain>(*shell, a, "shell");
  // Drops the only lasting reference to the bus in the middle of Dispatch. The nested bus lives on
  // but is no longer told.
  meta->Add<Rain>(a, [&](const Rain&) { meta.reset(); });
  meta->Dispatch(Rain());
  EXPECT_EQ(heard, "");
}

TEST_F(EventDispatcherTests, ClearsItsListenersAndKeepsTheNestedBuses) {
  meta->AddDispatcher(*shell);
  note<Rain>(*shell, a, "shell");
  note<Rain>(*meta, a, "one");
  note<Rain>(*meta, b, "two");
  note<Storm>(*meta, a, "storm");
  // Counts classes that have listeners, not the listeners: two for Rain and one for Storm give 2.
  EXPECT_EQ(meta->listenersCount(), 2);
  meta->Remove<Storm>(a);
  EXPECT_EQ(meta->listenersCount(), 1);
  meta->Add<Storm>(a, [&](const Storm&) { meta->Clear(); });
  meta->Dispatch(Storm());
  EXPECT_EQ(meta->listenersCount(), 0);
  meta->Dispatch(Rain());
  EXPECT_EQ(heard, "shell ");
}

}  // namespace
}  // namespace mirrowen
