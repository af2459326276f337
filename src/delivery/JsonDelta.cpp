/*
 * Applies a difference by walking it and the value together: applyJsonDelta looks at the form of
 * the difference and hands nested ones to changeObject or changeList, which call it again for each
 * changed member or item. Results are built as new values, so the caller's value stays as it was
 * even when refuse throws halfway.
 */
#include "delivery/JsonDelta.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <stdexcept>

namespace mirrowen {
namespace {

[[noreturn]] void refuse(const std::string& why) { throw std::runtime_error("The difference " + why); }

enum class Change { Added, Replaced, Removed, Moved };

// The length decides, and only of three elements is the last one read: [5, 7] is Replaced,
// ["gone", 0, 0] Removed, ["", 4, 3] Moved. An empty list throws.
Change kindOf(const std::vector<Json>& change) {
  if (change.size() == 1) return Change::Added;
  if (change.size() == 2) return Change::Replaced;
  const int64_t kind = change.size() == 3 ? change[2].integer(-1) : -1;
  if (kind == 0) return Change::Removed;
  if (kind == 3) return Change::Moved;
  refuse("is of an unknown kind");
}

// The whole name must be digits and lie below size: with size 2, "1" passes, while "2", "1x" and
// an empty name throw.
size_t placeOf(std::string_view name, size_t size) {
  size_t place = 0;
  const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), place);
  if (error != std::errc() || end != name.data() + name.size() || place >= size)
    refuse("names no place of its list: " + std::string(name));
  return place;
}

// From [A, B, C], "_0": ["", 2, 3] first takes A out, leaving [B, C], then puts it in at place 2:
// [B, C, A].
Json changeList(const Json& value, const Json& delta) {
  if (!value.isList()) refuse("takes for a list what is none");
  std::vector<Json> items = value.elements();
  // By their old places, the last first, so that the others keep theirs; then by their new ones.
  std::map<size_t, const std::vector<Json>*, std::greater<>> removed;
  std::map<size_t, Json> inserted;
  std::map<size_t, const Json*> changed;
  for (const auto& [name, change] : delta.members()) {
    if (name == "_t") continue;
    if (name.starts_with('_')) {
      removed[placeOf(std::string_view(name).substr(1), items.size())] = &change.elements();
    } else if (change.isList() && kindOf(change.elements()) == Change::Added) {
      inserted[placeOf(name, SIZE_MAX)] = change.elements()[0];
    } else {
      // The length of the new list is not known yet, so the real bounds are checked below, after
      // removing and inserting.
      changed[placeOf(name, SIZE_MAX)] = &change;
    }
  }
  for (const auto& [place, change] : removed) {
    if (kindOf(*change) == Change::Moved) {
      const int64_t target = (*change)[1].integer(-1);
      if (target < 0) refuse("moves an item out of its list");
      // Copied before the erase; the places behind it are done already, so this one still holds
      // its old item.
      inserted[size_t(target)] = items[place];
    }
    items.erase(items.begin() + ptrdiff_t(place));
  }
  // In rising order, so that each place counts the items put in before it. A place equal to the
  // size appends.
  for (auto& [place, item] : inserted) {
    if (place > items.size()) refuse("adds an item behind the end of its list");
    items.insert(items.begin() + ptrdiff_t(place), std::move(item));
  }
  for (const auto& [place, change] : changed) {
    if (place >= items.size()) refuse("changes an item that its list lacks");
    items[place] = applyJsonDelta(items[place], *change);
  }
  Json result = Json::list();
  for (Json& item : items) result.add(std::move(item));
  return result;
}

// Members keep the order of the old object, and added ones follow at the end.
Json changeObject(const Json& value, const Json& delta) {
  if (!value.isObject()) refuse("takes for an object what is none");
  Json result = Json::object();
  const auto isRemoved = [](const Json& change) {
    return change.isList() && kindOf(change.elements()) == Change::Removed;
  };
  const auto changeOf = [&](const std::string& name) -> const Json* {
    for (const auto& member : delta.members()) {
      if (member.name == name) return &member.value;
    }
    return nullptr;
  };
  for (const auto& [name, member] : value.members()) {
    const Json* const change = changeOf(name);
    if (change && isRemoved(*change)) continue;
    result.set(name, change ? applyJsonDelta(member, *change) : member);
  }
  for (const auto& [name, change] : delta.members()) {
    if (!value.has(name) && change.isList() && kindOf(change.elements()) == Change::Added)
      result.set(name, change.elements()[0]);
  }
  return result;
}

}  // namespace

Json applyJsonDelta(const Json& value, const Json& delta) {
  if (delta.isNull()) return value;
  if (delta.isObject()) {
    return delta["_t"].text() == "a" ? changeList(value, delta) : changeObject(value, delta);
  }
  if (!delta.isList()) refuse("is neither an object nor a list");
  switch (kindOf(delta.elements())) {
    case Change::Added:
      return delta.elements()[0];
    case Change::Replaced:
      return delta.elements()[1];
    case Change::Removed:
      // A removed member of an object doesn't get here: changeObject leaves out its name instead
      // of keeping it with null.
      return {};
    case Change::Moved:
      break;
  }
  refuse("moves what stands in no list");
}

}  // namespace mirrowen
