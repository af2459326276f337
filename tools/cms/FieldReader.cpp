/*
 * Fills content records from hand-written JSON, led by the descriptions of their types and fields
 * instead of code for each class. readRecord finds the field for each name, readField deals with
 * lists, and readValue writes a single value or hands over to readChild, which creates a record
 * and begins again with readRecord. All of them pass on the place, a path such as
 * "rewards[2].amount", which grows on the way down and stands in each message. After a mistake the
 * value concerned is left and the reading goes on, so one run can report many. What is valid but
 * not yet supported goes to the content's gaps instead.
 */
#include "FieldReader.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>

#include "Drawing.h"
#include "content/data/gameplay/BoardDefinitions.h"
#include "content/data/gameplay/LevelLayoutItems.h"
#include "content/framework/Fields.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/ColorText.h"
#include "engine/Hash.h"
#include "engine/TimeText.h"
#include "shell/PlayedContent.h"

namespace mirrowen {

// "m_skin" and "skin" both become "skin", and "m_LiveOpId" becomes "liveOpId". Two fields of a
// record that differ in no more than this would be the same when authored.
std::string authoredName(const Field& field) {
  std::string_view stored = field.name;
  if (stored.starts_with("m_")) stored.remove_prefix(2);
  std::string name(stored);
  name[0] = char(std::tolower(name[0]));
  return name;
}

// "LiveOpItemComponent::Definition" is written as "LiveOpItemComponent".
std::string authoredName(const RecordType& type) {
  constexpr std::string_view nested = "::Definition";
  return std::string(type.name.ends_with(nested) ? type.name.substr(0, type.name.size() - nested.size())
                                                 : type.name);
}

// All that can be authored: a row's guid and id come from where it stands.
static std::vector<const Field*> authoredFields(const RecordType& recordType) {
  std::vector<const Field*> fields;
  // Goes from the class up through its bases, so its own fields come first. It stops before
  // VeskTableItem, or at the end of the bases for a record that isn't a row.
  for (const RecordType* type = &recordType; type != &VeskTableItem::Record && type; type = type->base) {
    for (const Field& field : type->fields) {
      if (!field.isDeprecated && field.type->kind != FieldKind::Table) fields.push_back(&field);
    }
  }
  return fields;
}

// The first word of a line is the name; the rest of the line is ignored. If the list can't be
// opened the set stays empty, and each picture that is named later is reported as a mistake.
static std::set<std::string> listedPictures(const std::filesystem::path& list) {
  std::set<std::string> names;
  std::ifstream stream(list);
  for (std::string line; std::getline(stream, line);) {
    if (!line.starts_with('#')) names.insert(line.substr(0, line.find(' ')));
  }
  return names;
}

// The list is read through m_assets, since the parameter has been moved from by then. For that,
// m_assets must be declared before m_pictures in the class.
FieldReader::FieldReader(const RowIndex& rows, std::filesystem::path assets, CompiledContent& content)
    : m_rows(rows),
      m_assets(std::move(assets)),
      m_pictures(listedPictures(m_assets / "pictures.txt")),
      m_content(content) {}

void FieldReader::readRecord(VeskItem& record, const Json& json, const std::string& place) {
  // This is a gap, not a mistake: the record is still read and checked like any other.
  if (!IsPlayed(record))
    m_content.gaps.push_back(place + ": nobody plays a " + authoredName(record.recordType()));
  const std::vector<const Field*> fields = authoredFields(record.recordType());
  // A record of a single field can be written as that field's value, which may be a record itself.
  if (fields.size() == 1) {
    const FieldKind kind = fields[0]->type->kind;
    // An object that names the field, or a "type", is written in full and mustn't be taken for the
    // field's value.
    const bool isNamed =
        json.is_object() && (json.contains(authoredName(*fields[0])) || json.contains("type"));
    // With a single field "amount", 5 means the same as { "amount": 5 }. An object is passed down
    // just when the field holds a record, so a misspelt name in other cases is still reported
    // below. An empty object stays a record with nothing set.
    if (!json.is_object() || (!isNamed && !json.empty() && kind == FieldKind::Record))
      return readField(*fields[0], record, json, place);
  }
  // The names are put together when a message needs them, not for each record that is read.
  const auto known = [&fields] {
    std::string names;
    for (const Field* field : fields) names += (names.empty() ? "" : ", ") + authoredName(*field);
    return names;
  };
  if (!json.is_object())
    return mistake(place,
                   authoredName(record.recordType()) + " is written as { field: value, … }" +
                       (fields.empty() ? "" : " with " + known()));
  for (const auto& [name, value] : json.items()) {
    const Field* field = nullptr;
    for (const Field* candidate : fields) {
      if (authoredName(*candidate) == name) field = candidate;
    }
    if (field) {
      readField(*field, record, value, place + '.' + name);
      continue;
    }
    // The class name has served chooseType already and is no field. It is looked at after the
    // fields, so a record can have a field of its own called "type".
    if (name == "type" && value == authoredName(record.recordType())) continue;
    mistake(place,
            authoredName(record.recordType()) + " has no \"" + name + "\", only " +
                (fields.empty() ? "its name" : known()));
  }
}

void FieldReader::readField(const Field& field,
                            VeskItem& record,
                            const Json& json,
                            const std::string& place) {
  // Null leaves the member as the new record has it.
  if (json.is_null()) return;
  void* member = field.in(record);
  // For a field that holds records, the family lists the classes to choose from; for one that
  // holds ids of classes, familyOfIds does.
  const IVeskUnion* family = field.family ? field.family : field.familyOfIds;
  if (!field.type->isArray) return readValue(*field.type, family, member, json, place);
  // A list can also be given as a drawing, which is turned into a plain list and read again as
  // such. Places in later messages then count the elements of that list.
  if (json.is_object()) {
    // A row too few would move all others up.
    const auto map = json.find("map");
    if (&record.recordType() == &BoardLayoutDefinition::Record && map != json.end() && map->size() != 9)
      return mistake(place, "a board has 9 rows, not " + std::to_string(map->size()));
    const Json list = listDrawing(json, [&](const std::string& text) { mistake(place, text); });
    // Null means that no list came out of the drawing, and the field is left alone.
    if (!list.is_null()) readField(field, record, list, place);
    return;
  }
  if (!json.is_array()) return mistake(place, "this is a list: [ … ]");
  // Has to come before the loop, which takes the address of each element: a later resize could
  // move them.
  field.type->resize(member, json.size());
  for (size_t i = 0; i < json.size(); ++i) {
    const std::string element = place + '[' + std::to_string(i) + ']';
    // A null among numbers or texts keeps the element's default, but among records it would leave
    // an empty reference in the list.
    if (!json[i].is_null()) {
      readValue(*field.type->elementType, family, field.type->element(member, i), json[i], element);
    } else if (field.type->elementType->kind == FieldKind::Record) {
      mistake(element, "there is nothing here");
    }
  }
}

// "1d 12h", "30m", "2.5s", "250ms", with a minus in front where it makes sense.
static bool parseSpan(std::string_view text, TimeSpan& span) {
  static constexpr std::pair<std::string_view, double> units[] = {
      {"ms", 0.001}, {"s", 1}, {"m", 60}, {"h", 3600}, {"d", 86400}};
  // The minus holds for the whole text, not for its first part: "-1d 12h" is minus 36 hours.
  const bool isNegative = text.starts_with('-');
  if (isNegative) text.remove_prefix(1);
  // "1d 12h" adds 1 * 86400 and 12 * 3600, which makes 129600 seconds.
  double seconds = 0;
  do {
    // Stays NaN if no number can be read, as factor does for an unknown unit. Either makes the sum
    // NaN, whatever is added later, so one test after the loop is enough. The span is untouched
    // then.
    double number = NAN;
    text.remove_prefix(
        size_t(std::from_chars(text.data(), text.data() + text.size(), number).ptr - text.data()));
    const std::string_view unit = text.substr(0, text.find(' '));
    double factor = NAN;
    for (const auto& [name, value] : units) {
      if (unit == name) factor = value;
    }
    seconds += number * factor;
    // Also takes the space behind the unit, if there is one. Without min, the last part would
    // remove more than is left, which is undefined. A second space makes the next part unreadable,
    // and with it the whole text.
    text.remove_prefix(std::min(text.size(), unit.size() + 1));
  } while (!text.empty());
  if (std::isnan(seconds)) return false;
  span = TimeSpan::fromSeconds(isNegative ? -seconds : seconds);
  return true;
}

// Takes a number that fits into T or, for an enum, its names. A number is accepted for an enum,
// too, without a look at whether it has a name.
template <class T>
void FieldReader::readInteger(const FieldType& type, T& value, const Json& json, const std::string& place) {
  // Unsigned JSON numbers are compared as such, since the largest would turn negative as int64_t.
  // 3000000000 is refused for an int32_t and taken for a uint32_t, -1 the other way round. A
  // number with a fraction part, even 5.0, is no whole number here.
  if (json.is_number_unsigned() ? json.get<uint64_t>() <= uint64_t(std::numeric_limits<T>::max())
                                : json.is_number_integer() && std::in_range<T>(json.get<int64_t>())) {
    value = json.get<T>();
    return;
  }
  if (!type.enumerator) return mistake(place, "this is a whole number");

  // Names of flags can be joined: "Tap|Hit".
  std::string_view names = json.is_string() ? json.get_ref<const std::string&>() : std::string_view();
  // Flags are joined bit by bit: names with the values 1 and 2 give 3. The field is written after
  // the last name, so one unknown name leaves it as it was.
  T result = 0;
  do {
    const std::string_view name = names.substr(0, names.find('|'));
    const auto found = enumValue(type.enumerator, name);
    if (!found) {
      std::string known;
      // An enumerator can be asked for the name of a value but not for a list, so a range of
      // values is tried and those without a name are left out.
      for (int32_t i = firstNamedValue; i < firstNamedValue + namedValues; ++i) {
        if (!type.enumerator(i).empty())
          known += (known.empty() ? "" : ", ") + std::string(type.enumerator(i));
      }
      return mistake(place, json.dump() + " is none of " + known);
    }
    result |= T(*found);
    names.remove_prefix(std::min(names.size(), name.size() + 1));
  } while (!names.empty());
  value = result;
}

void FieldReader::readNumbers(const FieldType& type,
                              void* numbers,
                              const Json& json,
                              const std::string& place) {
  // Types are compared by address, as each has a single description. A colour is kept as numbers
  // but written as text, so it is caught before the list below is asked for.
  if (&type == &FieldTypeOf<Color>::type) {
    if (!json.is_string() || !parseColor(json.get_ref<const std::string&>(), *static_cast<Color*>(numbers)))
      mistake(place, "a colour is written as \"#rrggbb\" or \"#rrggbbaa\"");
    return;
  }
  // The count must match exactly; the message names the components in the order in which they are
  // written.
  if (!json.is_array() || json.size() != type.components.size()) {
    std::string names;
    for (const std::string_view name : type.components)
      names += (names.empty() ? "" : ", ") + std::string(name);
    return mistake(place, "this is written as [" + names + ']');
  }
  for (size_t i = 0; i < json.size(); ++i) {
    // Floats and int32_t both take 4 bytes, and the components lie one behind the other, so number
    // i starts at byte 4 * i.
    const FieldType& component =
        type.kind == FieldKind::Floats ? FieldTypeOf<float>::type : FieldTypeOf<int32_t>::type;
    readValue(component,
              nullptr,
              static_cast<char*>(numbers) + 4 * i,
              json[i],
              place + '[' + std::to_string(i) + ']');
  }
}

void FieldReader::readVariable(const FieldType& type,
                               void* variable,
                               const Json& json,
                               const std::string& place) {
  void* const plain = type.element(variable, 0);
  // A plain 5 is the same as { "value": 5 }. The object is needed when the variable has an
  // identifier.
  if (!json.is_object()) return readValue(*type.elementType, nullptr, plain, json, place);
  for (const auto& [name, value] : json.items()) {
    if (name == "value") {
      readValue(*type.elementType, nullptr, plain, value, place + ".value");
    } else if (name == "identifier") {
      // Read like any other reference to a row, but limited to the rows of VeskVariableIdentifier.
      readValue(FieldTypeOf<VeskItemReference<VeskVariableIdentifier>>::type,
                nullptr,
                &static_cast<AbstractVeskIdentifiedVariable*>(variable)->m_identifier,
                value,
                place + ".identifier");
    } else {
      mistake(place, "a variable has a \"value\" and an \"identifier\", no \"" + name + '"');
    }
  }
}

// Without a family there is no class to choose, and "type" may be an ordinary field: readRecord
// deals with it then. A "type" that isn't a text counts as not given.
std::string typeIn(const FieldReader::Json& json, const IVeskUnion* family) {
  if (!family) return "";
  const auto type = json.is_object() ? json.find("type") : json.end();
  return type != json.end() && type->is_string() ? type->get<std::string>() : "";
}

// Finds the class to create for a field that is declared as some base. Null means that the mistake
// has been reported already, so callers just leave their value alone.
const RecordType* FieldReader::chooseType(const RecordType& declared,
                                          const IVeskUnion* family,
                                          const std::string& name,
                                          const std::string& place) {
  // Without a name the declared class is meant, if it can be created. With a family, a given name
  // must be found among its members below, even if it is that of the declared class.
  if (declared.create && (name.empty() || (!family && name == authoredName(declared)))) return &declared;
  if (!family) {
    mistake(place,
            (declared.create ? "this is always a " : "the game can't store a ") + authoredName(declared));
    return nullptr;
  }
  std::string known;
  for (const IVeskUnion::Member& member : family->members) {
    // One that shares its id with another reads back as the first.
    if (!member.type->create || family->GetTypeFromIdentifier(member.id) != member.type) continue;
    // A family can be wider than the field: members that don't derive from its declared class are
    // neither accepted nor offered in the message.
    if (!member.type->isA(declared)) continue;
    if (authoredName(*member.type) == name) return member.type;
    known += (known.empty() ? "" : ", ") + authoredName(*member.type);
  }
  mistake(place, (name.empty() ? "this needs a \"type\", one of " : '"' + name + "\" is none of ") + known);
  return nullptr;
}

void FieldReader::readChild(const FieldType& type,
                            const IVeskUnion* family,
                            RefBase& child,
                            const Json& json,
                            const std::string& place) {
  // Assets are written as a path and have no fields to read, so they are done before any class is
  // looked for.
  if (type.record == &VeskAssetReferenceWrapper::Record) {
    if (!json.is_string())
      return mistake(place, "an asset is named by its path in assets/, without the ending");
    const auto& path = json.get_ref<const std::string&>();
    // A picture that isn't listed is a mistake, and no reference is stored. A missing template is
    // just a gap, and its reference is stored all the same.
    if (path.starts_with("pictures/") && !m_pictures.contains(path.substr(9)))
      return mistake(place, "assets/pictures.txt lists no \"" + path.substr(9) + '"');
    if (path.starts_with("templates/") && !std::filesystem::exists(m_assets / (path + ".json")))
      m_content.gaps.push_back(place + ": there is no assets/" + path + ".json");
    Ref<VeskAssetReferenceWrapper> asset = make<VeskAssetReferenceWrapper>();
    // The guid is worked out from the path alone, so the same path gives the same guid wherever it
    // is named.
    asset->m_AssetGUID = guidOfPath(path).toString();
    child = asset;
    return;
  }
  // The class stands among the fields, or short before them, { "RewardItemGem": 5 }, or alone:
  // "RewardItemGem". It starts with a capital letter, which no field does.
  std::string name = typeIn(json, family);
  // Needs a name of its own, as fields may point to it until the record has been read.
  const Json noFields = Json::object();
  const Json* fields = &json;
  // In { "RewardItemGem": 5 } the key gives the class and 5 is passed on as its fields, which
  // readRecord accepts for a record with a single field. The cast is needed because isupper is
  // undefined for negative characters.
  if (json.is_object() && json.size() == 1 && std::isupper(uint8_t(json.begin().key()[0]))) {
    name = json.begin().key();
    fields = &json.front();
  } else if (json.is_string() && type.record->isA(LevelLayoutItem::Record)) {
    // Must stand before the next case, which would take the drawing's text for the name of a
    // class.
    return readChild(type, family, child, layoutOf(json), place);
  } else if (json.is_string() && family) {
    name = json.get<std::string>();
    fields = &noFields;
  }
  if (const RecordType* exact = chooseType(*type.record, family, name, place)) {
    // The record is stored even if some of its fields were wrong; these have been reported one by
    // one.
    Ref<VeskItem> record = exact->create();
    readRecord(*record, *fields, place);
    child = record;
  }
}

void FieldReader::readValue(const FieldType& type,
                            const IVeskUnion* family,
                            void* value,
                            const Json& json,
                            const std::string& place) {
  // Stays empty for anything but a string, so the cases below that read text needn't ask for the
  // JSON's type first.
  const std::string text = json.is_string() ? json.get<std::string>() : "";
  // Looks up a row of the given type or of one derived from it, and reports why if there is
  // something to say. The cases below write nothing when it returns null.
  const auto row = [&](const RecordType& rowType) -> VeskTableItem* {
    if (text.empty()) {
      mistake(place, "here stands the id or path of a row of " + authoredName(rowType));
      return nullptr;
    }
    std::string why;
    VeskTableItem* found = m_rows.find(text, rowType, why);
    if (!why.empty()) mistake(place, why);
    return found;
  };

  switch (type.kind) {
    case FieldKind::Bool:
      if (!json.is_boolean()) return mistake(place, "this is true or false");
      *static_cast<bool*>(value) = json.get<bool>();
      break;
    case FieldKind::Int32:
      // With a family the number stands for a class: it is authored by the class's name, and the
      // family gives the id to store.
      if (family) {
        if (const RecordType* named = chooseType(*family->members[0].type, family, text, place))
          *static_cast<int32_t*>(value) = family->GetIdentifierForType(*named);
        break;
      }
      return readInteger(type, *static_cast<int32_t*>(value), json, place);
    case FieldKind::UInt32:
      return readInteger(type, *static_cast<uint32_t*>(value), json, place);
    case FieldKind::Int64:
      return readInteger(type, *static_cast<int64_t*>(value), json, place);
    case FieldKind::Float:
      if (!json.is_number()) return mistake(place, "this is a number");
      *static_cast<float*>(value) = json.get<float>();
      break;
    case FieldKind::Text:
      if (!json.is_string()) return mistake(place, "this is a text");
      *static_cast<std::string*>(value) = text;
      break;
    case FieldKind::DateTime:
      if (!parseIsoText(text, *static_cast<DateTime*>(value))) {
        return mistake(place, "a date is written as \"2026-05-01\" or \"2026-05-01T09:30\", in UTC");
      }
      break;
    case FieldKind::TimeSpan:
      // 90 and "1m 30s" are the same time span.
      if (json.is_number()) {
        *static_cast<TimeSpan*>(value) = TimeSpan::fromSeconds(json.get<double>());
      } else if (!parseSpan(text, *static_cast<TimeSpan*>(value))) {
        return mistake(place, "a time span is written as \"1d 12h 30m 5s\", or as a number of seconds");
      }
      break;
    case FieldKind::Guid:
      // A text that is no guid is tried as the id or path of a row, whose guid is then taken. Rows
      // of any table will do, as the field doesn't say which.
      if (!Guid::parse(text, *static_cast<Guid*>(value))) {
        if (const VeskTableItem* found = row(VeskTableItem::Record))
          *static_cast<Guid*>(value) = found->guid();
      }
      break;
    case FieldKind::CmsId:
      if (const VeskTableItem* found = row(VeskTableItem::Record))
        *static_cast<CmsId*>(value) = CmsId(*found);
      break;
    case FieldKind::Floats:
    case FieldKind::Integers:
      return readNumbers(type, value, json, place);
    case FieldKind::Reference:
      // Unlike a bare guid, a reference says which type its row must have, so a row of another
      // type is refused. What is stored is the guid, not the row's address.
      if (const VeskTableItem* found = row(*type.record)) {
        static_cast<AbstractVeskItemReference*>(value)->setGuid(found->guid());
      }
      break;
    case FieldKind::Record:
      return readChild(type, family, *static_cast<RefBase*>(value), json, place);
    case FieldKind::Variable:
      return readVariable(type, value, json, place);
    case FieldKind::Table:
      break;  // authored in files of their own
  }
}

}  // namespace mirrowen
