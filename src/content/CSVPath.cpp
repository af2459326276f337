/*
 * Takes the paths of columns apart and finds what they lead to in records. A path is cut with
 * TakeSegment; for an indexer in brackets PlaceIn tries a number, and otherwise the text names a
 * class, which FindByType looks for in the record's own list and FindInherited in the rows it is
 * based on.
 */
#include "content/CSVPath.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <string>

#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/story/StoryProgression.h"
#include "content/framework/IVeskTableItemInheritance.h"

namespace mirrowen {

std::string_view CSVPath::TakeSegment(std::string_view& path) {
  const std::string_view segment = path.substr(0, path.find('.'));
  // The last segment has no point behind it, so the cut stops at the end and leaves the path
  // empty.
  path.remove_prefix(std::min(path.size(), segment.size() + 1));
  return segment;
}

bool CSVPath::EqualIgnoringCase(std::string_view a, std::string_view b) {
  // The characters are taken as unsigned because tolower is not defined for negative ones.
  return std::ranges::equal(
      a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

bool CSVPath::MatchesType(const RecordType& type, std::string_view name) {
  std::string nested(type.name);
  for (size_t at; (at = nested.find("::")) != nested.npos;) nested.replace(at, 2, "+");
  const size_t last = nested.rfind('+');
  // Outer::Inner answers to Outer+Inner and to Inner alone, but of three levels the last two are
  // not enough.
  return EqualIgnoringCase(nested, name) ||
         (last != nested.npos && EqualIgnoringCase(std::string_view(nested).substr(last + 1), name));
}

bool CSVPath::IsToldInANumber(const FieldType& type) {
  const auto is = [&](const RecordType& kind) { return type.record->isA(kind); };
  return type.kind == FieldKind::Record &&
         (is(CollectionGoalDefinition::Record) || is(CurrencyTargetDefinition::Record) ||
          is(StoryProgressionDayItemDefinition::Record));
}

std::optional<size_t> CSVPath::PlaceIn(std::string_view indexer) {
  // The indexer must begin with its bracket. "[2]" leaves 2, the third element; "[2x]" is no
  // place, as text is left over.
  const std::string_view name = indexer.substr(1, indexer.find(']') - 1);
  int64_t place = 0;  // one before the first is none that a list has, either
  const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), place);
  return error == std::errc() && end == name.data() + name.size() ? std::optional(size_t(place))
                                                                  : std::nullopt;
}

VeskItem* CSVPath::ItemIn(const void* reference) {
  return static_cast<VeskItem*>(static_cast<const RefBase*>(reference)->object());
}

VeskItem* CSVPath::FindByType(const VeskItem& owner, const Field& list, std::string_view typeName) {
  void* const items = list.in(const_cast<VeskItem&>(owner));
  for (size_t i = 0; i < list.type->size(items); ++i) {
    VeskItem* item = ItemIn(list.type->element(items, i));
    if (item && MatchesType(item->recordType(), typeName)) return item;
  }
  return nullptr;
}

VeskItem* CSVPath::FindInherited(const VeskItem& owner, const Field& list, std::string_view typeName) {
  const VeskItem* base = &owner;
  // Bases that lead in a circle end here too.
  for (int step = 0; step < 32; ++step) {
    const auto* inheriting = dynamic_cast<const IVeskTableItemInheritance*>(base);
    base = inheriting ? inheriting->GetBaseItem() : nullptr;
    if (!base) return nullptr;
    // It must be the very same field, not just one of that name, since `list` is what reads the
    // base. A row without it is stepped over, and its own bases still count.
    if (base->recordType().find(list.name) != &list) continue;
    if (VeskItem* item = FindByType(*base, list, typeName)) return item;
  }
  return nullptr;
}

}  // namespace mirrowen
