/*
 * Turns the record classes of a catalogue into the text of a flatc schema. A first pass picks for
 * each class an object's class to take defaults from, a second fills a map of table texts, and the
 * map is joined at the end. Its keys are table names, so a helper table that several fields need
 * comes out once and the order is the same on each run. The slots of the fields become explicit
 * ids, which tie the text to the layout of the buffers.
 */
#include "RecordSchema.h"

#include <cstring>
#include <map>

#include "content/data/rewards/RewardDefinition.h"
#include "content/framework/RecordPlan.h"
#include "content/framework/VeskUnion.h"

namespace mirrowen {
namespace {

// A class's name as flatc takes it.
std::string tableName(const RecordType& type) {
  std::string name(type.name);
  // A nested class Outer::Inner becomes Outer_Inner, since a table's name can't hold colons.
  for (size_t at; (at = name.find("::")) != name.npos;) name.replace(at, 2, "_");
  return name;
}

// Kind and components make up the name, so fields that agree in both share one table: floats x and
// y give Floats_xy.
std::string numbersName(const FieldType& type) {
  std::string name = type.kind == FieldKind::Floats ? "Floats_" : "Integers_";
  for (const std::string_view component : type.components) name += component;
  return name;
}

std::string valueName(const Field& field) {
  const FieldType& type = *field.type;
  switch (type.kind) {
    case FieldKind::Bool:
      return "bool";
    case FieldKind::Int32:
      return "int";
    case FieldKind::UInt32:
      return "uint";
    case FieldKind::Int64:
    case FieldKind::DateTime:
      return "long";
    case FieldKind::Float:
      return "float";
    case FieldKind::TimeSpan:
      return "double";
    case FieldKind::Text:
      return "string";
    case FieldKind::Guid:
    case FieldKind::Reference:
      // Flatbuffers have no vectors of vectors, so in an array each guid is wrapped in a table.
      return type.isArray ? "GuidTable" : "[ubyte]";
    case FieldKind::CmsId:
      return "CmsId";
    case FieldKind::Floats:
    case FieldKind::Integers:
      return numbersName(type);
    case FieldKind::Record:
      return field.family ? "AnyRecord" : tableName(*type.record);
    case FieldKind::Table:
      return (field.family ? "AnyRecord" : tableName(*type.record)) + "Rows";
    case FieldKind::Variable:
      return valueName({field.name, type.elementType, field.offset, field.slot});
  }
  return {};
}

std::string defaultOf(const RecordPlan::Step& step) {
  // Zero is flatc's own default and needs no text.
  if (step.absent == 0) return "";
  if (step.field->type->kind == FieldKind::Bool) return " = true";
  if (step.field->type->kind != FieldKind::Float) return " = " + std::to_string(step.absent);
  float value;
  // `absent` holds the bits of the float, so they are copied, not converted: 0x3F800000 gives " =
  // 1.000000".
  std::memcpy(&value, &step.absent, sizeof value);
  return " = " + std::to_string(value);
}

// The nearest base with a table of its own, or null. Bases without one are skipped.
const RecordType* storedBase(const RecordType& type) {
  const RecordType* base = type.base;
  while (base && !base->hasTable) base = base->base;
  return base;
}

// `made` is the class or, for an abstract one, a class of it that can be made: only an object knows its
// defaults.
std::string printTable(const RecordType& type, const RecordType& made) {
  std::map<int, std::string> slots;
  size_t level = 0;
  if (const RecordType* base = storedBase(type)) slots[type.baseSlot] = "base: " + tableName(*base);
  // The level is the number of stored bases: with two of them, the class's own fields are in
  // levels[2]. The plan of `made` is read at the same level, so its further fields stay out.
  for (const RecordType* base = storedBase(type); base; base = storedBase(*base)) ++level;
  for (const RecordPlan::Step& step : made.plan().levels[level].steps) {
    const Field& field = *step.field;
    const std::string name = field.name;
    const std::string value = valueName(field);
    // A variable takes two slots, one for the identifier of its type and the next for the value.
    if (field.type->kind == FieldKind::Variable) {
      slots[field.slot] = name + "_identifier: [ubyte]";
      slots[field.slot + 1] = name + ": " + value;
      continue;
    }
    slots[field.slot] = name + ": " + (field.type->isArray ? '[' + value + ']' : value) + defaultOf(step);
    // A field of a family needs a second slot for the type ids. Tables don't, as AnyRecordRows has
    // them inside.
    if (field.family && field.type->kind != FieldKind::Table) {
      slots[field.typesSlot] = name + "_type: " + (field.type->isArray ? "[int]" : "int");
    }
  }
  std::string text = "table " + tableName(type) + (IsSupportGift(type) ? " (support_gift) {\n" : " {\n");
  // One more than the highest slot: with 0 and 3 in use it is 4, and 1 and 2 are filled with
  // deprecated fields.
  const int count = slots.empty() ? 0 : slots.rbegin()->first + 1;
  for (int slot = 0; slot < count; ++slot) {
    const std::string id = std::to_string(slot);
    // flatc wants every slot named.
    text += slots.contains(slot) ? "  " + slots[slot] + " (id: " + id + ");\n"
                                 : "  unused_" + id + ": int (id: " + id + ", deprecated);\n";
  }
  return text + "}\n";
}

}  // namespace

std::string flatcSchema(const RecordCatalogue& records) {
  std::map<std::string, std::string> tables = {
      {"AnyRecord", "table AnyRecord {}\n"},
      {"AnyRecordRows", "table AnyRecordRows { rows: [AnyRecord]; types: [int]; }\n"},
      {"CmsId", "table CmsId { m_Guid: [ubyte]; m_Id: string; }\n"},
      {"GuidTable", "table GuidTable { guid: [ubyte]; }\n"},
  };
  std::map<const RecordType*, const RecordType*> made;
  for (const auto& [name, type] : records.types()) {
    // emplace keeps the first class found, so an abstract base takes its defaults from the first
    // class in the catalogue that can be made from it.
    for (const RecordType* base = type; type->create && base; base = base->base) made.emplace(base, type);
    // Overwrites what a derived class may have put here before: a class that can be made knows its
    // own defaults.
    if (type->create) made[type] = type;
  }
  for (const auto& [name, type] : records.types()) {
    if (type->hasTable)
      tables[tableName(*type)] = printTable(*type, made.contains(type) ? *made[type] : *type);
    for (const Field& field : type->fields) {
      if (!field.type->components.empty()) {
        std::string& table = tables[numbersName(*field.type)];
        // Starts afresh for each field, or a second field with the same components would append
        // them again.
        table = "table " + numbersName(*field.type) + " {";
        for (const std::string_view component : field.type->components) {
          table +=
              ' ' + std::string(component) + (field.type->kind == FieldKind::Floats ? ": float;" : ": int;");
        }
        table += " }\n";
      }
      if (field.type->kind == FieldKind::Table && !field.family) {
        const std::string row = tableName(*field.type->record);
        tables[row + "Rows"] = "table " + row + "Rows { rows: [" + row + "]; }\n";
      }
    }
  }
  // An attribute has to be declared before a table uses it.
  std::string schema = "attribute \"support_gift\";\n";
  for (const auto& [name, table] : tables) schema += table;
  return schema;
}

}  // namespace mirrowen
