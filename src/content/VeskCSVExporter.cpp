/*
 * Writes chosen fields of a content table's rows into a CSVMatrix. Export finds the table, makes
 * sure that each property exists in some row, and then goes through the rows that fit the type and
 * the filter: find follows a property's path to a Place, CellWriter turns the value there into
 * text, and checked refuses text that would break the table apart. A value that no cell can hold
 * throws ContentError and ends the whole export, while a row that lacks one of the properties is
 * only left out.
 */
#include "content/VeskCSVExporter.h"

#include <algorithm>
#include <charconv>

#include "content/CSVPath.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/data/gameplay/SpawnDefinitions.h"
#include "content/data/liveops/LiveOpGoalDefinitions.h"
#include "content/data/liveops/LiveOpPhaseDefinitions.h"
#include "content/data/settings/CSVExportDefinition.h"
#include "content/data/story/StoryProgression.h"
#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "content/framework/ICmsRegistry.h"
#include "content/framework/VeskTable.h"
#include "engine/TimeText.h"
#include "foundation/Log.h"

namespace mirrowen {
namespace {

// write and record call each other, as the fields of a record are written like cells of their own.
// The registry is borrowed and must outlive the writer.
class CellWriter {
 public:
  explicit CellWriter(const ICmsRegistry& registry) : m_registry(registry) {}

  std::string write(const FieldType& type, const void* value) const;

 private:
  std::string path(const AbstractVeskItemReference& reference) const;
  std::string record(const FieldType& type, const VeskItem& item) const;

  const ICmsRegistry& m_registry;
};

template <class T>
std::string digits(T value) {
  // A 64-bit number needs 20 characters at most. Floats get the shortest text that reads back as
  // the same value, so 0.1f becomes 0.1.
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

// `type` must not be that of a list, which would be read here as a single value: Export hands over
// the elements one by one, and record refuses lists.
std::string CellWriter::write(const FieldType& type, const void* value) const {
  switch (type.kind) {
    case FieldKind::Bool:
      return *static_cast<const bool*>(value) ? "true" : "false";
    case FieldKind::Int32: {
      const int32_t number = *static_cast<const int32_t*>(value);
      const std::string name(type.enumerator ? type.enumerator(number) : "");
      // A number that has no name is written as digits.
      return name.empty() ? digits(number) : name;
    }
    case FieldKind::UInt32:
      return digits(*static_cast<const uint32_t*>(value));
    case FieldKind::Int64:
      return digits(*static_cast<const int64_t*>(value));
    case FieldKind::Float:
      return digits(*static_cast<const float*>(value));
    case FieldKind::Text:
      return *static_cast<const std::string*>(value);
    case FieldKind::TimeSpan:
      return toClockText(*static_cast<const TimeSpan*>(value));
    case FieldKind::DateTime:
      return toIsoText(*static_cast<const DateTime*>(value));
    case FieldKind::Guid:
      return static_cast<const Guid*>(value)->toString();
    case FieldKind::Reference:
      return path(*static_cast<const AbstractVeskItemReference*>(value));
    case FieldKind::Record: {
      const VeskItem* item = CSVPath::ItemIn(value);
      return item ? record(type, *item) : "@null";
    }
    case FieldKind::Variable:
      return write(*type.elementType, type.element(const_cast<void*>(value), 0));
    default:
      throw ContentError("There is a field that no cell can hold");
  }
}

std::string CellWriter::path(const AbstractVeskItemReference& reference) const {
  const VeskIdentifiedItem* row = m_registry.GetItem(reference.guid());
  const VeskIdentifiedItem* table = row ? row->parent() : nullptr;
  const VeskIdentifiedItem* database = table ? table->parent() : nullptr;
  // The row energy in the table timerDefinitions of settings becomes
  // @settings.timerDefinitions.energy. A guid that the registry doesn't find is written like an
  // empty reference.
  return database ? "@" + database->id() + "." + table->id() + "." + row->id() : "@null";
}

bool isChangedByFeatures(const FieldType& type, const void* value) {
  // The kind must be checked first, as the cast only holds for variables.
  return type.kind == FieldKind::Variable &&
         static_cast<const AbstractVeskIdentifiedVariable*>(value)->m_identifier.hasReference();
}

// Some are told in a number, or as an author speaks of them. The others are their class and the values of
// their fields, their own before their base's.
std::string CellWriter::record(const FieldType& type, const VeskItem& item) const {
  if (const auto* spawn = dynamic_cast<const SpawnDefinitionItem*>(&item)) {
    const auto* first = spawn->m_items.empty()
                            ? nullptr
                            : dynamic_cast<const MergePathLevelLayoutItem*>(spawn->m_items[0].get());
    if (!first) throw ContentError("A cell can only hold what is spawned from merge paths");
    // Levels are stored from 0 and told from 1: level 2 of the path wood with the weight 10
    // becomes wood-3;10.
    return first->m_mergePath.rowId() + "-" + digits(first->m_level + 1) + ";" + digits(spawn->m_weight);
  }
  // The declared type of the field decides, not the class of the item. In a field of a wider type
  // the same item is written out below, where the text names its class.
  if (CSVPath::IsToldInANumber(type)) {
    if (const auto* goal = dynamic_cast<const CollectionGoalDefinition*>(&item))
      return digits(goal->m_targetAmount);
    if (const auto* day = dynamic_cast<const StoryProgressionDayItemDefinition*>(&item))
      return digits(day->coinCost());
    if (const auto* target = dynamic_cast<const CurrencyTargetDefinition*>(&item))
      return write(FieldTypeOf<CurrencyId>::type, &target->m_currencyId);
  }

  const std::string name(item.recordType().name);
  const size_t nested = name.rfind("::");
  std::string text = nested == name.npos ? name : name.substr(nested + 2);
  for (const RecordType* level = &item.recordType(); level; level = level->base) {
    for (const Field& field : level->fields) {
      if (field.isDeprecated) continue;
      // The separator comes before a field can be left empty, so each one keeps its place: a value
      // 5, a secret and a value 7 give ;5;;7. Only deprecated fields take no place at all.
      text += ';';
      if (field.isSecret) continue;
      const void* value = field.in(item);
      // Whoever sent the table back would empty the list, or take the features' say about a value away.
      if (field.type->isArray || isChangedByFeatures(*field.type, value))
        throw ContentError(std::string("No cell can hold ") + field.name + " of a " + text);
      if (field.type->kind != FieldKind::Record) {
        const std::string cell = write(*field.type, value);
        if (cell.find_first_of(";|{\"") != cell.npos)
          throw ContentError("No cell can hold \"" + cell + "\" in " + field.name + " of a " + text);
        text += cell;
      } else if (const VeskItem* child = CSVPath::ItemIn(value)) {
        const std::string inner = record(*field.type, *child);
        // The first closing brace would end the child, so a child that holds another one in braces
        // is refused.
        if (inner.find('}') != inner.npos)
          throw ContentError(std::string("No cell can hold the records in ") + field.name + " of a " + text);
        text += '{' + inner + '}';
      }
    }
  }
  return text;
}

// A field of a row, or of a record in it.
struct Place {
  const Field* field = nullptr;
  const void* value = nullptr;
};

// Gives an empty Place when the path breaks off: at an unknown or secret field, a null record, or
// a list without a match. The pointers lead into the row itself and hold only as long as it stays
// unchanged.
Place find(const VeskItem& row, std::string_view path) {
  const VeskItem* owner = &row;
  while (owner) {
    const Field* field = owner->recordType().find(CSVPath::TakeSegment(path));
    if (!field || field->isSecret) break;
    const void* value = field->in(*owner);
    // A list at the end of the path is given whole; an indexer is needed only to go on into one.
    if (path.empty()) return {field, value};
    if (field->type->kind != FieldKind::Record) break;
    if (!field->type->isArray) {
      owner = CSVPath::ItemIn(value);
      continue;
    }
    const std::string_view indexer = CSVPath::TakeSegment(path);
    if (!indexer.starts_with('[')) break;
    if (const auto place = CSVPath::PlaceIn(indexer)) {
      void* const list = const_cast<void*>(value);
      // A place beyond the end finds nothing. Unlike a class, a place is not looked for in the
      // rows that this one inherits from.
      owner =
          *place < field->type->size(list) ? CSVPath::ItemIn(field->type->element(list, *place)) : nullptr;
      continue;
    }
    const std::string_view name = indexer.substr(1, indexer.find(']') - 1);
    const VeskItem* own = CSVPath::FindByType(*owner, *field, name);
    owner = own ? own : CSVPath::FindInherited(*owner, *field, name);
  }
  return {};
}

// No cell may look like two.
const std::string& checked(const std::string& cell) {
  // FromString cuts at commas and line breaks and knows no quotes. The result is the argument
  // itself, so with a temporary it must be used up in the same expression.
  if (cell.find_first_of(",\r\n") != cell.npos)
    throw ContentError("\"" + cell + "\" doesn't fit into a cell");
  return cell;
}

}  // namespace

CSVMatrix VeskCSVExporter::Export(const CSVExportDefinition& definition, const ICmsRegistry& registry) {
  const auto* table = dynamic_cast<AbstractVeskTable*>(registry.GetItemByPath(definition.m_container));
  if (!table) throw ContentError("There is no table " + definition.m_container);
  CSVMatrix matrix;
  matrix.parameters = {{"Container", definition.m_container},
                       {"ItemType", definition.m_itemType},
                       {"Filter", definition.m_itemFilter}};
  for (const std::string& path : definition.m_properties) {
    // All rows are asked, not only those that will be exported, so a misspelt property is an error
    // and not a table without rows.
    const auto has = [&path](const auto& row) { return row && find(*row, path).field; };
    if (std::ranges::none_of(table->rows(), has))
      throw ContentError("No row of " + definition.m_container + " has " + path);
    matrix.columns.push_back({path});
  }

  const CellWriter writer(registry);
  for (const Ref<VeskTableItem>& row : table->rows()) {
    // An empty filter is found in each id and so lets all of them pass. The filter minds the case
    // of letters, the item type doesn't.
    const bool isMeant =
        row && row->id().find(definition.m_itemFilter) != std::string::npos &&
        (definition.m_itemType.empty() || CSVPath::MatchesType(row->recordType(), definition.m_itemType));
    CSVMatrix::Entry entry;
    for (size_t i = 0; isMeant && i < matrix.columns.size(); ++i) {
      const Place place = find(*row, matrix.columns[i].path);
      if (!place.field) break;
      const FieldType& type = *place.field->type;
      std::vector<std::string>& cells = entry.values.emplace_back();
      if (!type.isArray) {
        cells.push_back(checked(writer.write(type, place.value)));
        continue;
      }
      matrix.columns[i].isArray = true;
      void* const list = const_cast<void*>(place.value);
      for (size_t at = 0; at < type.size(list); ++at)
        cells.push_back(checked(writer.write(*type.elementType, type.element(list, at))));
      // The column grows with the longest list: lists of 1 and 3 values make 3 cells, and
      // ToCSVString fills up the shorter one. An empty list still takes the one cell that a column
      // starts with.
      matrix.columns[i].cells = std::max(matrix.columns[i].cells, cells.size());
    }
    // The loop above stops at the first property that a row lacks, which leaves it short of
    // values. Such an entry must not get into the matrix, since ToCSVString looks for a value list
    // for each column.
    if (!isMeant || entry.values.size() < matrix.columns.size()) continue;
    entry.id = row->id();
    matrix.entries.push_back(std::move(entry));
  }
  return matrix;
}

}  // namespace mirrowen
