/*
 * Turns records into JSON and back by walking the field tables of their classes, so a record needs
 * no JSON code of its own. Writing goes from writeRecord through writeFields to writeValue, which
 * calls writeRecord again for a record inside; Reader mirrors this with readRecord, readField and
 * readValue. When reading, the "$type" tag chooses the class of a new record, and typeOf accepts
 * it only if the field declares it or its family lists it. A value that doesn't fit throws
 * ContentError, which gathers the names of the fields around it on its way out.
 */
#include "content/framework/VeskJson.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "content/framework/ContentError.h"
#include "content/framework/Fields.h"
#include "engine/TimeText.h"
#include "foundation/ErrorUtil.h"

namespace mirrowen {
namespace {

// Numbers with a fraction are floats in every record; kept as such they are written as short as they are
// read.
using Json =
    nlohmann::basic_json<nlohmann::ordered_map, std::vector, std::string, bool, int64_t, uint64_t, float>;

Json writeRecord(const VeskItem& record);

Json writeGuid(const Guid& guid) { return guid.toString(); }

// Writes the guid as it is stored and doesn't look for the row, so a reference whose row is gone
// keeps its guid in the text.
Json writeReference(const AbstractVeskItemReference& reference) {
  if (!reference.hasReference()) return nullptr;
  return {{"$type", "VeskItemReference"}, {"m_Guid", writeGuid(reference.guid())}};
}

// Nothing is checked here: the caller must have chosen T by the kind of the field.
template <class T>
const T& as(const void* value) {
  return *static_cast<const T*>(value);
}

Json writeValue(const FieldType& type, const void* value) {
  if (type.isArray) {
    Json elements = Json::array();
    for (size_t i = 0; i < type.size(value); ++i) {
      // The const_cast is there because element() is given a mutable pointer; the value is only
      // read.
      elements.push_back(writeValue(*type.elementType, type.element(const_cast<void*>(value), i)));
    }
    // Lists of records are tagged with the class of the record, all others with "Value[]". The
    // reader takes the "$values" and doesn't look at this tag.
    const std::string element(type.record ? type.record->name : "Value");
    return {{"$type", element + "[]"}, {"$values", std::move(elements)}};
  }
  switch (type.kind) {
    case FieldKind::Bool:
      return as<bool>(value);
    case FieldKind::Int32:
      return as<int32_t>(value);
    case FieldKind::UInt32:
      return as<uint32_t>(value);
    case FieldKind::Int64:
      return as<int64_t>(value);
    case FieldKind::Float:
      return as<float>(value);
    case FieldKind::Text:
      // An empty text becomes null, which readValue turns back into an empty text.
      return as<std::string>(value).empty() ? Json() : Json(as<std::string>(value));
    case FieldKind::DateTime:
      // The kind is set to UTC without regard to what the value carried; dateOf does the same on
      // the way back.
      return toIsoText(as<DateTime>(value).withKind(DateTimeKind::Utc));
    case FieldKind::TimeSpan:
      return toClockText(as<TimeSpan>(value));
    case FieldKind::Guid:
      return writeGuid(as<Guid>(value));
    case FieldKind::CmsId: {
      const CmsId& identity = as<CmsId>(value);
      if (!identity.IsValid()) return nullptr;
      return {{"$type", "CmsId"}, {"m_Guid", writeGuid(identity.m_Guid)}, {"m_Id", identity.m_Id}};
    }
    case FieldKind::Floats:
    case FieldKind::Integers: {
      // The value is a plain run of floats or ints, and the names in components stand in the same
      // order as the numbers in memory.
      Json numbers = Json::object();
      for (size_t i = 0; i < type.components.size(); ++i) {
        const std::string name(type.components[i]);
        if (type.kind == FieldKind::Floats) {
          numbers[name] = static_cast<const float*>(value)[i];
        } else {
          numbers[name] = static_cast<const int32_t*>(value)[i];
        }
      }
      return numbers;
    }
    case FieldKind::Reference:
      return writeReference(as<AbstractVeskItemReference>(value));
    case FieldKind::Record: {
      const Object* record = as<RefBase>(value).object();
      return record ? writeRecord(*static_cast<const VeskItem*>(record)) : Json();
    }
    case FieldKind::Variable:
      // The value of a variable is its element 0, described by elementType, just as the elements
      // of a list are.
      return {{"$type", "VeskIdentifiedVariable"},
              {"m_identifier", writeReference(as<AbstractVeskIdentifiedVariable>(value).m_identifier)},
              {"m_value", writeValue(*type.elementType, type.element(const_cast<void*>(value), 0))}};
    case FieldKind::Table:
      // writeFields and Report leave tables out before they get here.
      break;
  }
  return nullptr;
}

// The base's first, each class's in the order of their slots.
void writeFields(const VeskItem& record, const RecordType& type, Json& json) {
  if (type.base) writeFields(record, *type.base, json);
  std::vector<const Field*> fields;
  for (const Field& field : type.fields) {
    // The rows of a database have texts of their own.
    if (!field.isDeprecated && field.type->kind != FieldKind::Table) fields.push_back(&field);
  }
  // The table of fields need not be sorted by slot, so the order of the text is made here; the
  // ordered map then keeps members as they were added.
  std::ranges::sort(fields, [](const Field* a, const Field* b) { return a->slot < b->slot; });
  for (const Field* field : fields) json[field->name] = writeValue(*field->type, field->in(record));
}

Json writeRecord(const VeskItem& record) {
  // The tag has to go in before the fields: ClassOf looks for it in the first member only.
  Json json = {{"$type", record.recordType().name}};
  writeFields(record, record.recordType(), json);
  return json;
}

[[noreturn]] void refuse(const char* wanted, const Json& json) {
  throw ContentError(std::string("expected ") + wanted + ", found " + json.type_name());
}

// The view points into the JSON value, which must outlive it.
std::string_view textOf(const Json& json) {
  if (!json.is_string()) refuse("a text", json);
  return json.get_ref<const std::string&>();
}

const Json& objectOf(const Json& json) {
  if (!json.is_object()) refuse("an object", json);
  return json;
}

template <class T>
T integerOf(const Json& json) {
  // The parser stores whole numbers without a minus sign as unsigned and negative ones as signed,
  // hence the two branches. A number written with a fraction, such as 5.0, is a float and matches
  // neither.
  if (json.is_number_unsigned() && std::in_range<T>(json.get<uint64_t>())) return T(json.get<uint64_t>());
  if (json.is_number_integer() && std::in_range<T>(json.get<int64_t>())) return T(json.get<int64_t>());
  refuse("a whole number in range", json);
}

float floatOf(const Json& json) {
  if (json.is_null()) return 0;  // what is not a number is written so
  if (!json.is_number()) refuse("a number", json);
  // Whole numbers are accepted too, so 2 reads as 2.0.
  return json.get<float>();
}

bool boolOf(const Json& json) {
  if (!json.is_boolean()) refuse("true or false", json);
  return json.get<bool>();
}

Guid guidOf(const Json& json) {
  Guid guid;
  // Null leaves the guid empty, while a text that can't be parsed is refused.
  if (!json.is_null() && !Guid::parse(textOf(json), guid)) refuse("a guid", json);
  return guid;
}

DateTime dateOf(const Json& json) {
  DateTime date;
  // Unlike a guid, a date can't be null: textOf refuses it. The same holds for time spans.
  if (!parseIsoText(textOf(json), date)) refuse("a date", json);
  return date.withKind(DateTimeKind::Utc);
}

TimeSpan spanOf(const Json& json) {
  TimeSpan span;
  if (!parseClockText(textOf(json), span)) refuse("a time span", json);
  return span;
}

// The member of that name, or null for none.
const Json& member(const Json& object, const char* name) {
  // It is static because the function returns a reference. Callers can't tell a missing member
  // from one that is null.
  static const Json none;
  const auto at = object.find(name);
  return at == object.end() ? none : *at;
}

Guid referenceOf(const Json& json) {
  return json.is_null() ? Guid() : guidOf(member(objectOf(json), "m_Guid"));
}

// The class of a tag such as "Some.Module.Outer+Definition, Some.Module".
std::string className(std::string_view tag) {
  // The cut at the comma comes first, or the dot in the module's name would be taken for the last
  // one. The example above shrinks to "Some.Module.Outer+Definition", then "Outer+Definition", and
  // ends as "Outer::Definition". Without a dot, rfind gives npos, and adding 1 wraps to 0, which
  // keeps the whole text.
  tag = tag.substr(0, tag.find_first_of(",`["));
  std::string name(tag.substr(tag.rfind('.') + 1));
  if (const size_t nested = name.find('+'); nested != name.npos) name.replace(nested, 1, "::");
  // Letters may have names of their own for these.
  if (name == "InboxInPlaceLocalisableText") return "InPlaceLocalisableText";
  if (name == "InboxLocalisedText") return "InPlaceLocalisedText";
  return name;
}

class Reader {
 public:
  void readRecord(VeskItem& record, const Json& json) {
    // Content nests a few levels; this many only come from someone who wants to harm.
    if (++m_depth > 64) throw ContentError("records are nested too deeply");
    objectOf(json);
    // The loop runs over the fields and not over the JSON, so members that no class in the chain
    // knows are ignored.
    for (const RecordType* type = &record.recordType(); type; type = type->base) {
      for (const Field& field : type->fields) {
        const auto value = json.find(field.name);
        // A field that the text doesn't mention keeps its value, which lets a text change just
        // part of a record.
        if (value == json.end() || field.type->kind == FieldKind::Table) continue;
        try {
          readField(field, field.in(record), *value);
        } catch (const ContentError& error) {
          // Each level adds its own field, so the message reads like a path, such as
          // "m_activationLimit: expected a whole number in range, found string".
          throw ContentError(std::string(field.name) + ": " + error.what());
        }
      }
    }
    // An exception skips this, so a Reader that has thrown keeps too high a count. Read and Create
    // make a new one for each text.
    --m_depth;
  }

  // What has no tag may be any record.
  static bool canBe(const RecordType& type, const Json& json) {
    const Json& tag = member(objectOf(json), "$type");
    // The class must match exactly; a tag that names a base or a derived class gives false.
    return tag.is_null() || className(textOf(tag)) == type.name;
  }

  // The class that the value is tagged with, if the field can hold it.
  static const RecordType& typeOf(const RecordType* declared, const IVeskUnion* family, const Json& json) {
    const Json& tag = member(objectOf(json), "$type");
    // An untagged value counts as the declared class. Create has no declared class, so there the
    // name is empty and the text needs a tag.
    const std::string name =
        tag.is_null() ? std::string(declared ? declared->name : "") : className(textOf(tag));
    if (declared && declared->name == name && declared->create) return *declared;
    if (family) {
      for (const IVeskUnion::Member& candidate : family->members) {
        const RecordType& type = *candidate.type;
        // A family may hold classes that this field can't, so a candidate must also derive from
        // the declared class. One without create can't be made and is passed over.
        if (type.name == name && type.create && (!declared || type.isA(*declared))) return type;
      }
    }
    throw ContentError("a \"" + name + "\" can't stand here");
  }

 private:
  void readField(const Field& field, void* value, const Json& json) {
    const FieldType& type = *field.type;
    if (!type.isArray) return readValue(type, field.family, value, json);
    // Takes both forms, the tagged object and the plain array. Null, or an object without
    // "$values", has size 0 and empties the list.
    const Json& elements = json.is_object() ? member(json, "$values") : json;
    if (!elements.is_array() && !elements.is_null()) refuse("a list", elements);
    type.resize(value, elements.size());
    for (size_t i = 0; i < elements.size(); ++i) {
      readValue(*type.elementType, field.family, type.element(value, i), elements[i]);
    }
  }

  void readValue(const FieldType& type, const IVeskUnion* family, void* value, const Json& json) {
    switch (type.kind) {
      case FieldKind::Bool:
        *static_cast<bool*>(value) = boolOf(json);
        break;
      case FieldKind::Int32:
        *static_cast<int32_t*>(value) = integerOf<int32_t>(json);
        break;
      case FieldKind::UInt32:
        *static_cast<uint32_t*>(value) = integerOf<uint32_t>(json);
        break;
      case FieldKind::Int64:
        *static_cast<int64_t*>(value) = integerOf<int64_t>(json);
        break;
      case FieldKind::Float:
        *static_cast<float*>(value) = floatOf(json);
        break;
      case FieldKind::Text:
        *static_cast<std::string*>(value) = json.is_null() ? std::string_view() : textOf(json);
        break;
      case FieldKind::DateTime:
        *static_cast<DateTime*>(value) = dateOf(json);
        break;
      case FieldKind::TimeSpan:
        *static_cast<TimeSpan*>(value) = spanOf(json);
        break;
      case FieldKind::Guid:
        *static_cast<Guid*>(value) = guidOf(json);
        break;
      case FieldKind::CmsId: {
        CmsId& identity = *static_cast<CmsId*>(value);
        // This sets the guid alone; the id follows if the text has one. Anything but null or an
        // object has been refused by then, so member() can be used below.
        identity = CmsId(referenceOf(json));
        if (const Json& id = json.is_null() ? json : member(json, "m_Id"); !id.is_null())
          identity.m_Id = textOf(id);
        break;
      }
      case FieldKind::Floats:
      case FieldKind::Integers:
        for (size_t i = 0; i < type.components.size(); ++i) {
          // A component that is missing or null becomes 0 and doesn't keep its old number, unlike
          // a whole field that is missing.
          const Json& component = member(objectOf(json), std::string(type.components[i]).c_str());
          if (type.kind == FieldKind::Floats) {
            static_cast<float*>(value)[i] = component.is_null() ? 0 : floatOf(component);
          } else {
            static_cast<int32_t*>(value)[i] = component.is_null() ? 0 : integerOf<int32_t>(component);
          }
        }
        break;
      case FieldKind::Reference:
        // setGuid also lets go of a row that was set directly, so the reference then depends on
        // the registry.
        static_cast<AbstractVeskItemReference*>(value)->setGuid(referenceOf(json));
        break;
      case FieldKind::Record: {
        auto& child = *static_cast<RefBase*>(value);
        if (json.is_null()) return child.reset();
        // A record that is already there and fits the tag is filled in place, so what the text
        // leaves out keeps its value. Otherwise a new one takes its place and starts from what
        // create() gives.
        const auto* record = static_cast<const VeskItem*>(child.object());
        // One that is there already may be of a class that the field alone doesn't tell.
        if (!record || !canBe(record->recordType(), json)) child = typeOf(type.record, family, json).create();
        readRecord(static_cast<VeskItem&>(*child.object()), json);
        break;
      }
      case FieldKind::Variable:
        static_cast<AbstractVeskIdentifiedVariable*>(value)->m_identifier.setGuid(
            referenceOf(member(objectOf(json), "m_identifier")));
        // No family is passed on, so a record in a variable can only be newly made as its declared
        // class. A missing "m_value" is read as null, which a number field of whole type refuses.
        readValue(*type.elementType, nullptr, type.element(value, 0), member(json, "m_value"));
        break;
      case FieldKind::Table:
        break;
    }
  }

  int m_depth = 0;
};

Json parse(std::string_view text) {
  // The last argument turns the parser's exceptions off; a failure gives a discarded value, and
  // callers see a ContentError.
  Json json = Json::parse(text, nullptr, false);
  if (json.is_discarded()) throw ContentError("this is no JSON");
  return json;
}

}  // namespace

std::string VeskJson::Write(const VeskItem& record) {
  // The replace handler puts a substitute character where a text is not valid UTF-8; the default
  // would throw.
  return writeRecord(record).dump(2, ' ', false, Json::error_handler_t::replace);
}

void VeskJson::Report(MemberReport& report, std::string_view name, const VeskItem* record) {
  // The lines below read from the record, so open() has to return false for null. When it does,
  // close() is not called.
  if (!report.open(name, record ? record->recordType().name : "", record)) return;
  for (const RecordType* type = &record->recordType(); type; type = type->base) {
    for (const Field& field : type->fields) {
      const void* const value = field.in(*record);
      if (field.type->kind == FieldKind::Table) continue;
      // This has to come before the other branches, or the text would be added in the clear. The
      // cast means that a secret field must be a single text.
      if (field.isSecret) {
        report.addSecret(field.name, as<std::string>(value));
      } else if (field.type->kind != FieldKind::Record) {
        Json json = writeValue(*field.type, value);
        // The values are part of json itself, so they are copied out before it is overwritten.
        if (field.type->isArray) json = Json(json["$values"]);
        // A text is added without quotes, null as an empty text, and the rest as JSON on one line.
        report.add(field.name,
                   json.is_null()     ? std::string()
                   : json.is_string() ? json.get<std::string>()
                                      : json.dump(-1, ' ', false, Json::error_handler_t::replace));
      } else if (!field.type->isArray) {
        Report(report, field.name, static_cast<const VeskItem*>(as<RefBase>(value).object()));
      } else {
        for (size_t i = 0; i < field.type->size(value); ++i) {
          const void* const element = field.type->element(const_cast<void*>(value), i);
          // Records in a list are reported one by one under names such as "m_items[0]".
          Report(report,
                 field.name + ("[" + std::to_string(i) + "]"),
                 static_cast<const VeskItem*>(as<RefBase>(element).object()));
        }
      }
    }
  }
  report.close();
}

void VeskJson::Read(VeskItem& record, std::string_view json) { Reader().readRecord(record, parse(json)); }

std::string VeskJson::ClassOf(std::string_view text) {
  const Json json = parse(text);
  // An object with "$type" in a later place gives an empty text, while text that is no JSON
  // throws.
  return json.is_object() && !json.empty() && json.begin().key() == "$type" ? className(textOf(json.front()))
                                                                            : std::string();
}

std::vector<std::pair<std::string, std::string>> VeskJson::Members(std::string_view text) {
  std::vector<std::pair<std::string, std::string>> members;
  const Json json = parse(text);
  // Texts keep their quotes here, so each value is JSON that can be parsed again.
  for (const auto& [name, value] : objectOf(json).items()) members.emplace_back(name, value.dump());
  return members;
}

Ref<VeskItem> VeskJson::Create(const IVeskUnion& family, std::string_view text) {
  const Json json = parse(text);
  // The class comes from the family alone, before any field is read.
  Ref<VeskItem> record = Reader::typeOf(nullptr, &family, json).create();
  Reader().readRecord(*record, json);
  return record;
}

}  // namespace mirrowen
