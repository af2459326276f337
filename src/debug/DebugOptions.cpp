/*
 * Turns the options of testers into one common form and lets a line of text read or set one by its
 * name. The builders of DebugPage reduce numbers, flags and displays to a value, choices and a
 * setter. setDebugOption writes the pages in the order of debugPages until one has the name, sets
 * the option, then writes that page again to log what it holds now. No page is kept between calls.
 */
#include "debug/DebugOptions.h"

#include <algorithm>
#include <charconv>

#include "content/CMSService.h"
#include "debug/DebugStatusLabels.h"
#include "engine/Console.h"
#include "foundation/CollectionUtil.h"
#include "foundation/Injection.h"
#include "foundation/Log.h"
#include "services/SessionTracker.h"
#include "shell/IMetaReloader.h"

namespace mirrowen {

void ReloadMeta() {
  Injection::Need<SessionTracker>().RequestGameRefresh();
  Injection::Need<IMetaReloader>().TryReload();
}

// A new page takes a declaration here and an entry in debugPages; without the entry neither the
// panel nor setDebugOption can reach it.
void accountPage(DebugPage& page);
void boardPage(DebugPage& page);
void boardViewPage(DebugPage& page);
void cardsPage(DebugPage& page);
void economyPage(DebugPage& page);
void eventsPage(DebugPage& page);
void highlightPage(DebugPage& page);
void lettersPage(DebugPage& page);
void looksPage(DebugPage& page);
void offersPage(DebugPage& page);
void ordersPage(DebugPage& page);
void questsPage(DebugPage& page);
void reportsPage(DebugPage& page);
void screenPage(DebugPage& page);
void segmentsPage(DebugPage& page);
void servicesPage(DebugPage& page);
void storePage(DebugPage& page);
void testingPage(DebugPage& page);
void testsPage(DebugPage& page);
void townPage(DebugPage& page);

std::span<const DebugPageEntry> debugPages() {
#ifdef NDEBUG
  // With no pages setDebugOption finds no name and returns false for every command.
  return {};
#else
  // Static, because the span only points at it and would dangle if the array ended with the call.
  // The order is that of the tabs, and of the search: a name on two pages is found on the earlier
  // one.
  static constexpr DebugPageEntry pages[] = {
      {"Testing", testingPage},     {"Economy", economyPage}, {"Board", boardPage},
      {"BoardView", boardViewPage}, {"Orders", ordersPage},   {"Cards", cardsPage},
      {"Quests", questsPage},       {"Events", eventsPage},   {"Store", storePage},
      {"Offers", offersPage},       {"Letters", lettersPage}, {"Segments", segmentsPage},
      {"Tests", testsPage},         {"Account", accountPage}, {"Services", servicesPage},
      {"Town", townPage},           {"Looks", looksPage},     {"Screen", screenPage},
      {"Highlight", highlightPage}, {"Reports", reportsPage}};
  return pages;
#endif
}

void DebugPage::number(Text name, int64_t value, std::function<void(int64_t)> set, int64_t step) {
  const auto write = [set = std::move(set)](const Text& typed) {
    int64_t number = 0;
    const auto [end, error] = std::from_chars(typed.data(), typed.data() + typed.size(), number);
    // The whole text has to be a number that fits 64 bits. "12a", " 5", "+5" and empty text are
    // refused, and the setter is not called.
    if (error != std::errc() || end != typed.data() + typed.size())
      return Log::Error("Not a number: " + typed);
    set(number);
  };
  text(std::move(name), std::to_string(value), write).step = step;
}

void DebugPage::flag(Text name, bool value, std::function<void(bool)> set) {
  choice(std::move(name), value ? "on" : "off", {"on", "off"}, [set](const Text& chosen) {
    set(chosen == "on");
  });
}

void DebugPage::display(Text name, std::function<Text()> tell, Color color) {
  // The option's name is also the key of its label, so the flag shows as "on" exactly while that
  // label is there.
  flag(name, DebugStatusLabels::IsShown(name), [name, tell, color](bool isOn) {
    isOn ? DebugStatusLabels::Show(name, tell, color) : DebugStatusLabels::Hide(name);
  });
}

// Points into page.options, so it holds only while that page lives and gets no more options.
static const DebugOption* find(const DebugPage& page, const std::string& name) {
  const auto found = std::ranges::find(page.options, name, &DebugOption::name);
  return found == page.options.end() ? nullptr : &*found;
}

static std::string known(const DebugOption& option) {
  std::string all;
  // The space comes before each choice, so callers add none: "one of" becomes "one of on off".
  for (const std::string& choice : option.choices) all += " " + choice;
  return all;
}

// False when it is refused. Whoever does that says why, as an error.
static bool set(const DebugOption& option, const std::string& value) {
  const Ref<Object> listener = make<Object>();
  bool isRefused = false;
  // The lambda writes to a local by reference and must not be called after this returns, so it is
  // bound to a listener that is held only here. Any error logged while the setter runs counts as a
  // refusal.
  Console::written().add(*listener,
                         [&](const ConsoleEntry& entry) { isRefused |= entry.level == ConsoleLevel::Error; });
  if (option.choices.empty() || contains(option.choices, value)) {
    option.set(value);
  } else {
    Log::Error(option.name + " can't be \"" + value + "\", but one of:" + known(option));
  }
  return !isRefused;
}

bool setDebugOption(const std::string& command) {
  // While the meta game is built anew there is nothing to set.
  if (!CMS::settings()) return false;
  const size_t space = command.find(' ');
  const std::string name = command.substr(0, space);
  for (const DebugPageEntry& entry : debugPages()) {
    DebugPage page, changed;
    entry.write(page);
    const DebugOption* option = find(page, name);
    if (!option) continue;
    // An action has its own name as its only choice, so "ReloadMeta" alone presses it. Other
    // options need a value after a space, and without one are only read.
    const bool isAction = option->choices == std::vector{name};
    const bool isSet = option->set && (isAction || space != command.npos);
    // True, since the option exists; the error has already been logged, so no value follows.
    if (isSet && !set(*option, isAction ? name : command.substr(space + 1))) return true;
    // The first page holds the values from before the change. On the new one the option may be
    // gone, which then counts as pressed. "Gems 500" logs the number that is really there now,
    // which need not be 500.
    entry.write(changed);
    option = find(changed, name);
    const std::string value = option ? option->value : "";
    // What is only pressed has no value to tell, or a remark in its place.
    const bool isPressed = value.empty() || (!option->choices.empty() && !contains(option->choices, value));
    if (isSet && isPressed) {
      Log::MessageRelease(command + ": done");
    } else {
      const bool isChoice = value.empty() && option && !option->choices.empty();
      Log::MessageRelease(name + ": " + (isChoice ? "one of" + known(*option) : value));
    }
    return true;
  }
  return false;
}

}  // namespace mirrowen
