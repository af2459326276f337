#pragma once

#include <functional>
#include <span>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "foundation/Engine.h"

namespace mirrowen {

struct DebugOption {
  std::string name, value;
  std::vector<std::string> choices;             // empty where any text will do, or none
  std::function<void(const std::string&)> set;  // null for what can only be read
  bool isFinal = false;                         // it can't be undone: the panel asks first
  int64_t step = 0;                             // by which a number goes up and down; 0 where it is typed
};

// What testers see and change while the game runs, an option a line:
//
//   page.number("Gems", gems.value(), [&](int64_t amount) { gems.SetValue(amount, true); });
//   page.action("ReloadMeta", [] { Injection::Get<IMetaReloader>()->TryReload(); });
//
// A page is written anew each time that it is looked at, so it may have a line for whatever there is just
// now. `say Gems 500` in a script of touches does the same without the panel.
class DebugPage {
 public:
  using Text = std::string;
  std::vector<DebugOption> options;

  void heading(Text text) { options.push_back({std::move(text), {}, {}, {}}); }
  void show(Text name, Text value) { options.push_back({std::move(name), std::move(value), {}, {}}); }
  // page.action("ResetModel", resetSaves).isFinal = true;
  DebugOption& action(Text name, std::function<void()> press) {
    return choice(name, "", {name}, [press](auto&) { press(); });
  }
  DebugOption& text(Text name, Text value, std::function<void(const Text&)> set) {
    return choice(name, value, {}, set);
  }
  void number(Text name, int64_t value, std::function<void(int64_t)> set, int64_t step = 0);
  void flag(Text name, bool value, std::function<void(bool)> set);
  // Whether the screen keeps telling it, whatever else is shown.
  void display(Text name, std::function<Text()> tell, Color color = {1, 1, 1, 0.7f});
  DebugOption& choice(Text name,
                      Text value,
                      std::vector<Text> choices,
                      std::function<void(const Text&)> set) {
    return options.emplace_back(
        DebugOption{std::move(name), std::move(value), std::move(choices), std::move(set)});
  }
};

struct DebugPageEntry {
  const char* name;
  void (*write)(DebugPage& page);
};
// None in what players get.
std::span<const DebugPageEntry> debugPages();

// Builds the meta game anew, and asks the backend for news.
void ReloadMeta();

// "NAME" or "NAME VALUE"; false when there is no such option.
bool setDebugOption(const std::string& command);

}  // namespace mirrowen
