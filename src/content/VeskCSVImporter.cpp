/*
 * Import finds the table that the matrix names and runs a Patcher over its rows, column by column.
 * The Patcher follows a column's path through the field descriptions of the row's record down to
 * one member, and set() turns the cell's text into that member's kind of value, with record() and
 * row() for nested records and references. Elements taken over from a base wait in m_inherited
 * until the path has been walked. A cell that doesn't fit throws, and Import then restores the
 * bytes that the row had before. The registry is propagated once, after the last change.
 */
#include "content/VeskCSVImporter.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

#include "content/CSVMatrix.h"
#include "content/CSVPath.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "content/framework/ICmsRegistry.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskUnion.h"
#include "engine/TimeText.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

// It never returns, so the code after a failed check needs no else branch.
[[noreturn]] void refuse(std::string_view cell, const char* what) {
  throw ContentError("\"" + std::string(cell) + "\" is not " + what);
}

// Spaces around a number or a word are fine.
std::string_view trimmed(std::string_view cell) {
  while (cell.starts_with(' ')) cell.remove_prefix(1);
  while (cell.ends_with(' ')) cell.remove_suffix(1);
  return cell;
}

// Numbers are written with a point, whatever the device's language. A plus is fine.
template <class T>
T number(std::string_view cell) {
  std::string_view digits = trimmed(cell);
  // from_chars takes no plus, so "+5" loses it here. "+-5" keeps it and is refused; without the
  // plus it would pass as -5.
  if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
  T value{};
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  // The whole text must be used up: "12a", an empty cell, "1.5" for an integer and a value out of
  // the type's range are all refused.
  if (error != std::errc() || end != digits.data() + digits.size()) refuse(cell, "a number");
  return value;
}

// A clock's text, or a whole number of days.
TimeSpan timeSpan(std::string_view cell) {
  // "3" is three days, while "3:00" goes to the clock parser.
  if (cell.find(':') == cell.npos) return TimeSpan::fromDays(number<int32_t>(cell));
  TimeSpan span;
  if (!parseClockText(cell, span)) refuse(cell, "a time span");
  return span;
}

// A name is tried first, then a whole number, which is taken even if no name belongs to it. Other
// text doesn't throw as it does for the other kinds: it is logged, and the field gets the first
// value from 0 upwards that has a name.
int32_t enumeration(const Field& field, const FieldType& type, std::string_view cell) {
  if (const auto named = enumValue(type.enumerator, cell)) return *named;
  int32_t value = 0;
  const auto [end, error] = std::from_chars(cell.data(), cell.data() + cell.size(), value);
  if (error == std::errc() && end == cell.data() + cell.size()) return value;
  Log::Error("Error while parsing " + std::string(cell) + " for enum type of " + field.name +
             ", returning default value");
  // from_chars may have stored a number before it stopped, 7 for "7x", so the search has to start
  // again from 0.
  value = 0;
  while (value < namedValues && type.enumerator(value).empty()) ++value;
  return value;
}

// One Patcher serves a whole import. Only the registry carries over from one apply to the next.
class Patcher {
 public:
  explicit Patcher(ICmsRegistry& registry) : m_registry(registry) {}

  void apply(VeskItem& row, const CSVMatrix::Column& column, const std::vector<std::string>& cells);

 private:
  // An element that a row takes over from its base. It joins the row's list only if the patch changes it.
  struct Inherited {
    Ref<VeskItem> made;
    const VeskItem* model;
    const FieldType* type;
    // This points at the list member inside the owner, so it holds only as long as the owner does.
    void* list;
  };

  VeskItem* element(const std::string& indexer, VeskItem& owner, const Field& field);
  VeskItem* inheritedElement(const std::string& typeName, VeskItem& owner, const Field& field);
  void set(const Field& field, const FieldType& type, void* value, std::string_view cell);
  Ref<VeskItem> record(const Field& field, std::string_view cell);
  VeskTableItem* row(std::string_view cell);

  ICmsRegistry& m_registry;
  std::vector<Inherited> m_inherited;
};

void Patcher::apply(VeskItem& row, const CSVMatrix::Column& column, const std::vector<std::string>& cells) {
  // What an earlier column left here has joined its list or was dropped, and must not be added a
  // second time.
  m_inherited.clear();
  VeskItem* current = &row;
  std::string_view path = column.path;
  while (current) {
    // TakeSegment shortens path. "m_goals.[2].m_targetAmount" gives m_goals here, [2] further down
    // and m_targetAmount in the next round, when path is empty and the cell can be set.
    const Field* field = current->recordType().find(CSVPath::TakeSegment(path));
    // A column for an unknown field is passed over without an error.
    if (!field) return;
    void* member = field->in(*current);
    const FieldType& type = *field->type;
    if (path.empty()) {
      if (type.isArray != column.isArray) refuse(column.path, "a column for this field");
      if (CSVPath::IsToldInANumber(type.isArray ? *type.elementType : type)) break;
      if (!type.isArray) {
        set(*field, type, member, cells.front());
      } else {
        // The cells replace the list and aren't added to it: three cells turn a list of five into
        // one of three.
        type.resize(member, cells.size());
        for (size_t i = 0; i < cells.size(); ++i)
          set(*field, *type.elementType, type.element(member, i), cells[i]);
      }
      break;
    }
    // The path goes on, but only a record has fields to go on to.
    if (type.kind != FieldKind::Record) return;
    if (type.isArray) {
      const std::string indexer(CSVPath::TakeSegment(path));
      if (!indexer.starts_with('[')) {
        Log::Error("Improper path definition, trying to get an array item with incorrect indexer " + indexer);
        return;
      }
      // Null, for a type that neither the row nor its base has, ends the loop with nothing set.
      current = element(indexer, *current, *field);
    } else {
      current = CSVPath::ItemIn(member);
    }
    // A path that ends with an indexer names no field of the element, so there is nothing to set.
    if (path.empty()) return;
  }
  for (const Inherited& inherited : m_inherited) {
    // A cell that repeats the inherited value leaves both buffers equal, and the row gets no
    // element of its own.
    if (inherited.made->ToBuffer() == inherited.model->ToBuffer()) continue;
    // These Refs hold the items while the list is resized. Then every slot is written anew, the
    // old items in their order and the new one last.
    std::vector<Ref<VeskItem>> items;
    for (size_t i = 0; i < inherited.type->size(inherited.list); ++i) {
      items.emplace_back(CSVPath::ItemIn(inherited.type->element(inherited.list, i)));
    }
    items.push_back(inherited.made);
    inherited.type->resize(inherited.list, items.size());
    for (size_t i = 0; i < items.size(); ++i) {
      *static_cast<RefBase*>(inherited.type->element(inherited.list, i)) = items[i];
    }
  }
}

VeskItem* Patcher::element(const std::string& indexer, VeskItem& owner, const Field& field) {
  // The name starts at 1, so the index of its last character is also its length: for "[Abc]" that
  // is 3.
  const std::string name = indexer.substr(1, indexer.find_last_not_of(']'));
  void* list = field.in(owner);
  if (const auto place = CSVPath::PlaceIn(indexer)) {
    // Places count in the row's own list, so [2] needs at least three elements there. Inherited
    // elements are reached only by their type.
    if (*place >= field.type->size(list)) refuse(indexer, "in the list");
    return CSVPath::ItemIn(field.type->element(list, *place));
  }
  if (VeskItem* item = CSVPath::FindByType(owner, field, name)) return item;
  return inheritedElement(name, owner, field);
}

VeskItem* Patcher::inheritedElement(const std::string& typeName, VeskItem& owner, const Field& field) {
  const VeskItem* model = CSVPath::FindInherited(owner, field, typeName);
  if (!model) return nullptr;
  // All but what the correction names stays as it is inherited.
  const Ref<VeskItem> made = model->recordType().create();
  // The copy goes through the buffer, so that setting a field in it doesn't change the base's
  // element.
  made->FromBuffer(model->ToBuffer());
  // The Ref stored here keeps the element alive after the return, as the caller gets a bare
  // pointer.
  m_inherited.push_back({made, model, field.type, field.in(owner)});
  return made.get();
}

// "@database.table.row"; "@null" for none.
VeskTableItem* Patcher::row(std::string_view cell) {
  if (!cell.starts_with('@')) throw ContentError("Invalid VeskItemReference, should start with @");
  if (cell == "@null") return nullptr;
  const std::string_view path = cell.substr(1);
  // A row may be missing, but a table that isn't there is a slip of the pen.
  const size_t last = path.rfind('.');
  // The last point parts the row from its table: for "@a.b.c", "a.b" must lead to a table.
  if (last == path.npos ||
      !dynamic_cast<AbstractVeskTable*>(m_registry.GetItemByPath(path.substr(0, last)))) {
    refuse(cell, "the path of a row");
  }
  // A missing row gives null, and set() then clears the reference just as for "@null".
  return dynamic_cast<VeskTableItem*>(m_registry.GetItemByPath(path));
}

void Patcher::set(const Field& field, const FieldType& type, void* value, std::string_view cell) {
  switch (type.kind) {
    case FieldKind::Bool:
      cell = trimmed(cell);
      *static_cast<bool*>(value) = CSVPath::EqualIgnoringCase(cell, "true");
      // The member is already false when a wrong word is refused, and Import brings the old value
      // back.
      if (!*static_cast<bool*>(value) && !CSVPath::EqualIgnoringCase(cell, "false"))
        refuse(cell, "true or false");
      break;
    case FieldKind::Int32:
      *static_cast<int32_t*>(value) =
          type.enumerator ? enumeration(field, type, trimmed(cell)) : number<int32_t>(cell);
      break;
    // from_chars takes no minus for an unsigned type, so "-1" is refused and doesn't wrap round.
    case FieldKind::UInt32:
      *static_cast<uint32_t*>(value) = number<uint32_t>(cell);
      break;
    case FieldKind::Int64:
      *static_cast<int64_t*>(value) = number<int64_t>(cell);
      break;
    case FieldKind::Float:
      *static_cast<float*>(value) = number<float>(cell);
      break;
    // Text is taken as it stands, with the spaces around it.
    case FieldKind::Text:
      *static_cast<std::string*>(value) = cell;
      break;
    case FieldKind::Guid:
      if (!Guid::parse(cell, *static_cast<Guid*>(value))) refuse(cell, "a guid");
      break;
    case FieldKind::TimeSpan:
      *static_cast<TimeSpan*>(value) = timeSpan(cell);
      break;
    case FieldKind::DateTime:
      if (!parseIsoText(cell, *static_cast<DateTime*>(value))) refuse(cell, "a date");
      break;
    case FieldKind::Reference: {
      VeskTableItem* target = row(cell);
      if (target && !target->recordType().isA(*type.record)) refuse(cell, "a row that this field can name");
      static_cast<AbstractVeskItemReference*>(value)->setGuid(target ? target->guid() : Guid());
      break;
    }
    case FieldKind::Record:
      *static_cast<RefBase*>(value) = record(field, cell);
      break;
    // A variable keeps the identifier under which features change it.
    case FieldKind::Variable:
      return set(field, *type.elementType, type.element(value, 0), cell);
    default:
      refuse(cell, "what a correction can set here");
  }
}

// "path-level;weight", with levels from 1.
Ref<VeskItem> spawnItem(std::string_view cell, ICmsRegistry& registry) {
  const size_t semicolon = cell.find(';');
  // The ids of merge paths may have hyphens of their own.
  const size_t hyphen = cell.substr(0, semicolon).rfind('-');
  // "a-b-3;10" is cut at the semicolon and at the last hyphen before it: path "a-b", level 3,
  // weight 10.
  if (semicolon == cell.npos || hyphen == cell.npos) refuse(cell, "a merge path, a level and a weight");
  Ref<MergePathLevelLayoutItem> item = make<MergePathLevelLayoutItem>();
  const std::string path = "gameplay.entityMergePaths." + std::string(cell.substr(0, hyphen));
  item->m_mergePath.setValue(dynamic_cast<GameplayMergePathDefinition*>(registry.GetItemByPath(path)));
  // The item counts levels from 0, so 3 becomes 2, and 0 or less ends at 0.
  item->m_level = std::max(0, number<int32_t>(cell.substr(hyphen + 1, semicolon - hyphen - 1)) - 1);
  Ref<SpawnDefinitionItem> spawn = make<SpawnDefinitionItem>();
  spawn->m_items.push_back(item);
  spawn->m_weight = number<int32_t>(cell.substr(semicolon + 1));
  return spawn;
}

// The class's name and the values of its fields, its own before its base's:
// "RewardItemLiveOpPoints;Toyshop;5".
Ref<VeskItem> Patcher::record(const Field& field, std::string_view cell) {
  // Of several, the first.
  cell = cell.substr(0, cell.find('|'));
  if (cell == "@null") return nullptr;
  if (field.type->record == &SpawnDefinitionItem::Record) return spawnItem(cell, m_registry);

  std::vector<std::string_view> values;
  for (size_t at = 0; at < cell.size();) {
    // Semicolons inside braces don't split: "A;{b;c};5" gives "A", "{b;c}" and "5". The first
    // closing brace ends the group, so groups can't be nested.
    const bool isGroup = cell[at] == '{' && cell.find('}', at) != cell.npos;
    const size_t end = isGroup ? cell.find('}', at) + 1 : std::min(cell.find(';', at), cell.size());
    values.push_back(cell.substr(at, end - at));
    at = end + 1;
  }
  if (cell.ends_with(';')) values.emplace_back();  // the last field is empty
  const RecordType* type = nullptr;
  // The field's own type goes before its family, and within the family the first match wins.
  if (!values.empty() && CSVPath::MatchesType(*field.type->record, values[0])) type = field.type->record;
  if (!type && field.family && !values.empty()) {
    for (const IVeskUnion::Member& member : field.family->members) {
      if (!type && CSVPath::MatchesType(*member.type, values[0])) type = member.type;
    }
  }
  if (!type || !type->create || !type->isA(*field.type->record))
    refuse(cell, "a record that this field can hold");

  Ref<VeskItem> made = type->create();
  // The first value was the type's name.
  size_t next = 1;
  for (const RecordType* level = type; level; level = level->base) {
    for (const Field& own : level->fields) {
      if (own.isDeprecated) continue;
      // Too few values are refused, while values left over after the last field are not looked at.
      if (next == values.size()) refuse(cell, "long enough for its fields");
      std::string_view value = values[next++];
      // An empty value uses up its place but leaves the field as create() made it.
      if (value.empty()) continue;
      // The braces have done their work in the splitting. For a nested record, set() calls
      // record() again with what was inside.
      if (value.starts_with('{')) value = value.substr(1, value.size() - 2);
      if (own.type->kind == FieldKind::Text && value.size() > 1 && value.starts_with('"') &&
          value.ends_with('"')) {
        value = value.substr(1, value.size() - 2);
      }
      if (own.type->isArray) refuse(value, "a single value");
      set(own, *own.type, own.in(*made), value);
    }
  }
  return made;
}

}  // namespace

void VeskCSVImporter::Import(const CSVMatrix& matrix, ICmsRegistry& registry) {
  const auto container = matrix.parameters.find("Container");
  const std::string name = container == matrix.parameters.end() ? "" : container->second;
  const size_t point = name.find('.');
  // The name needs exactly one point, "database.table". Any other form is logged and changes
  // nothing, but a well-formed name without a table throws.
  if (point == name.npos || name.find('.', point + 1) != name.npos) {
    Log::Error("Invalid container name " + name);
    return;
  }
  VeskDatabase* database = registry.GetDatabase(name.substr(0, point));
  AbstractVeskTable* table = database ? database->GetTable(name.substr(point + 1)) : nullptr;
  if (!table) throw ContentError("There is no table " + name);

  Patcher patcher(registry);
  bool changed = false;
  for (const CSVMatrix::Entry& entry : matrix.entries) {
    VeskTableItem* row = table->FindById(entry.id);
    if (!row) continue;
    // Taken before the first column, because a later cell may throw when earlier ones are already
    // written.
    const std::vector<uint8_t> before = row->ToBuffer();
    try {
      for (size_t i = 0; i < matrix.columns.size(); ++i)
        patcher.apply(*row, matrix.columns[i], entry.values[i]);
    } catch (...) {
      // Half of a correction may be worse than none.
      row->FromBuffer(before);
      // Rows corrected before this one keep their changes, so these must be propagated even though
      // the import ends here.
      registry.PropagateRegistry();
      throw;
    }
    changed = true;
  }
  // Other rows may inherit from the corrected ones and have merged them already.
  if (changed) registry.PropagateRegistry();
}

}  // namespace mirrowen
