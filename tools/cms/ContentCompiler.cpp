/*
 * Turns folders of JSON into databases in two passes. The first parses each file, makes an empty
 * record for each row with its id and guid, and puts record and source on a list of unread ones;
 * the second reads the fields, when each row that can be named is known. Slips in the content are
 * gathered as texts, so one run tells many of them. The list holds bare pointers into the parsed
 * sources and the databases, so both have to live until the second pass is over.
 */
#include "ContentCompiler.h"

#include <algorithm>
#include <iterator>
#include <list>
#include <nlohmann/json.hpp>
#include <set>

#include "Animators.h"
#include "FieldReader.h"
#include "content/data/CmsInstance.h"
#include "content/framework/Fields.h"
#include "engine/Files.h"
#include "engine/Hash.h"

namespace mirrowen {
namespace {

namespace fs = std::filesystem;

// The file system gives entries in no fixed order. Sorting makes the order of rows and mistakes
// the same in each run. The iterator throws when the folder can't be opened.
std::vector<fs::path> sortedEntries(const fs::path& folder) {
  std::vector<fs::path> entries(fs::directory_iterator(folder), {});
  std::sort(entries.begin(), entries.end());
  return entries;
}

// First makes every row of every table, then reads their fields: so all can name each other.
class Compiler {
  using Json = FieldReader::Json;

 public:
  explicit Compiler(const fs::path& contentFolder)
      : m_fields(m_rows, contentFolder / "../assets", m_content) {}

  // Good for one call per Compiler, since the result is moved out at the end. The steps depend on
  // each other: known databases first, then all rows, then all fields.
  CompiledContent run(const fs::path& contentFolder) {
    // The game loads them all, the empty ones too.
    const CmsInstance instance;
    // These ids are also what makeDatabase checks the names of folders against, so the map has to
    // be filled before the folders are read.
    for (const Ref<VeskDatabase>& database : instance.GetDatabaseList()) {
      m_content.databases[database->id()] = database;
    }
    for (const fs::path& folder : sortedEntries(contentFolder)) {
      // Files that lie directly in the content folder, such as a README, are no content and are
      // passed over.
      if (fs::is_directory(folder)) makeDatabase(folder);
    }
    // From here on the rows of all databases are in m_rows, so a field may name a row from a file
    // that was parsed later than its own.
    for (const auto& [record, json, place] : m_unread) {
      m_fields.readRecord(*record, *json, place);
      // The list holds rows and, for settings.json, databases themselves. Rows are done once their
      // fields are read; a database is then asked which of its fields are still missing.
      const auto* database = dynamic_cast<const VeskDatabase*>(record);
      if (!database) continue;
      for (const std::string_view field : database->GetMissingFields()) {
        // Drops the first two characters of the field's name, so "m_Id" would be told as "Id is
        // missing". A name shorter than that would make substr throw.
        mistake(place, std::string(field.substr(2)) + " is missing");
      }
    }
    const std::vector<std::string> slips =
        findSlipsInTemplates(contentFolder / "../assets/templates", contentFolder / "../assets/sounds");
    // Slips in templates count as gaps, not as mistakes, and are added behind the gaps already
    // there.
    m_content.gaps.insert(m_content.gaps.end(), slips.begin(), slips.end());
    return std::move(m_content);
  }

 private:
  // A folder "localisation.de" holds a variant of "localisation": the same rows with other values.
  void makeDatabase(const fs::path& folder) {
    // The full name is the key in the result, the part before the first dot is the id of the
    // database: "localisation.de" is kept under "localisation.de" but made as a "localisation".
    // Without a dot, find gives npos and substr takes the whole name.
    const std::string name = folder.filename();
    const std::string id = name.substr(0, name.find('.'));
    // Has to come before the lookup below, as [] on a map would add an empty entry for the unknown
    // name.
    if (!m_content.databases.contains(id)) return mistake(folder, "there is no database \"" + id + '"');
    Ref<VeskDatabase>& database = m_content.databases[name];
    // A plain folder finds the database that run put there. A variant's entry is new and null, and
    // gets a database from another CmsInstance, to be filled with the variant's own rows.
    if (!database) database = Ref<VeskDatabase>(CmsInstance().GetDatabase(id));

    for (const fs::path& file : sortedEntries(folder)) {
      // The name of the file without its ending picks the table. Files with another ending get no
      // table and end as a mistake below.
      AbstractVeskTable* table =
          file.extension() == ".json" ? database->GetTable(file.stem().string()) : nullptr;
      // Parsed before anything is known about its use, so a broken file gets its own message even
      // when it belongs to no table.
      const Json* json = parse(file);
      if (!json) {
        // The rows of this table are now unknown, and the index is told of their type. This is
        // done for the plain folder alone, as only its rows are put in the index at all.
        if (table && name == id) m_rows.addUnread(table->GetItemType());
      } else if (file.filename() == "settings.json") {
        // The settings are the fields of the database itself, so the database is the record here.
        // They wait for the second pass like rows do, since they may name rows too. This case
        // comes before the tables, so a table called "settings" couldn't be filled from a file.
        m_unread.push_back({database.get(), json, file.string() + ": settings"});
      } else if (table) {
        makeRows(*table, *json, file, name == id);
      } else {
        mistake(file, "this is no table of " + id);
      }
    }
  }

  // Makes the records without reading their fields. `canBeNamed` is false for variants: their rows
  // have the same paths as those of the plain database, and the index is to hold each path once,
  // for the plain row.
  void makeRows(AbstractVeskTable& table, const Json& json, const fs::path& file, bool canBeNamed) {
    const IVeskUnion* family = familyOf(table);
    for (const auto& [id, row] : json.items()) {
      const std::string place = file.string() + ": " + id;
      const RecordType* type = m_fields.chooseType(table.GetItemType(), family, typeIn(row, family), place);
      // Without a type there is nothing to create. The row is left out and the others go on.
      if (!type) continue;
      const Ref<VeskItem> record = type->create();
      // The cast isn't checked: it relies on chooseType giving a type whose records are table
      // items. `record` holds the object until the table has its own Ref.
      auto* made = static_cast<VeskTableItem*>(record.get());
      // Database, table and row, as in "localisation/texts/ok". The guid is made from this path
      // alone, so changing a row's id or moving it to another table gives it another guid, while
      // changing its fields doesn't.
      const std::string path = table.parent()->id() + '/' + table.id() + '/' + id;
      // Id and guid are set before the row is added, so the table and the index get a row that can
      // already be told apart.
      made->m_Id = id;
      made->m_Guid = guidOfPath(path);
      table.Add(Ref<VeskTableItem>(made));
      if (canBeNamed) m_rows.add(path, *made);
      // Keeps the address of the row within the parsed file, not a copy. `made` stays valid
      // through the table that now holds it.
      m_unread.push_back({made, &row, place});
    }
  }

  // A table doesn't know its union, but the field of the database that holds it does. So this goes
  // through the fields of the parent and looks for the one that refers to this very table, by
  // address. Null means that no such field was found or that it has no family.
  static const IVeskUnion* familyOf(AbstractVeskTable& table) {
    VeskItem& database = *table.parent();
    for (const Field& field : database.recordType().fields) {
      // The kind is checked first, because only a field that holds a table may be read as a
      // RefBase.
      if (field.type->kind == FieldKind::Table &&
          static_cast<RefBase*>(field.in(database))->object() == &table) {
        return field.family;
      }
    }
    return nullptr;
  }

  // Comments are welcome. Null, and a mistake, when the file can't be read.
  const Json* parse(const fs::path& file) {
    try {
      // A file that can't be read becomes an empty text. That is no valid JSON, so it ends as a
      // mistake through the exception below.
      const std::string text = readFile(file).value_or("");
      // Told but not fatal: the file is still used, with whichever of the two values the parser
      // keeps. This has to look at the text, as the parsed object no longer shows that there were
      // two.
      for (const std::string& name : findDoubles(text)) mistake(file, name + " is there twice");
      // The flags ask for exceptions and for comments to be skipped. When parsing throws, nothing
      // is added to the sources.
      m_sources.push_back(Json::parse(text, nullptr, true, true));
      if (m_sources.back().is_object()) return &m_sources.back();
      // Valid JSON of another kind, such as a list, has no ids for its rows. It stays among the
      // sources, but nobody gets a pointer to it.
      mistake(file, "this is to be one { … }");
    } catch (const Json::exception& error) {
      // The library's messages begin with a tag in brackets, like
      // "[json.exception.parse_error.101] ". The text after it is what a writer of content can
      // use. This handler has to stand before the one for std::exception, from which the library's
      // exceptions derive.
      const std::string_view what = error.what();
      mistake(file, std::string(what.substr(what.find("] ") + 2)));
    } catch (const std::exception& error) {
      mistake(file, error.what());
    }
    return nullptr;
  }

  void mistake(const fs::path& file, const std::string& text) {
    m_content.mistakes.push_back(file.string() + ": " + text);
  }

  // A record whose fields are still to be read. It owns neither pointer: the record belongs to a
  // database in m_content, the JSON to m_sources.
  struct Unread {
    VeskItem* record;
    const Json* json;
    std::string place;
  };

  // Members are made in the order of declaration, and m_fields is built from m_content and m_rows.
  // It has to stay below both.
  CompiledContent m_content;
  RowIndex m_rows;
  FieldReader m_fields;
  // A list, because its elements don't move when more are added. In a vector, the pointers that
  // parse has given out would dangle as soon as it grew.
  std::list<Json> m_sources;
  std::vector<Unread> m_unread;
};

}  // namespace

// Runs the parser for its events alone and throws the parsed value away. A stack holds the names
// seen so far in each object that is still open, so equal names in different objects don't count
// as doubles. A name that is there three times is told twice.
std::vector<std::string> findDoubles(std::string_view json) {
  struct Open {
    std::set<std::string> names;
    // The member being read at the moment. Taken together over all open objects, these make up the
    // place.
    std::string last;
  };
  std::vector<Open> open;
  std::vector<std::string> doubles;
  // Answers true in all cases, which tells the parser to keep the part and go on. A key can only
  // come inside an object, so the stack isn't empty when back() is used.
  const auto check = [&](int, nlohmann::json::parse_event_t event, nlohmann::json& name) {
    if (event == nlohmann::json::parse_event_t::object_start) open.emplace_back();
    if (event == nlohmann::json::parse_event_t::object_end) open.pop_back();
    if (event != nlohmann::json::parse_event_t::key) return true;
    // Set before the test for doubles, since the place ends with this very name.
    open.back().last = name.get<std::string>();
    if (open.back().names.insert(open.back().last).second) return true;
    std::string place;
    // In { "shop": { "price": 1, "price": 2 } } two objects are open, with "shop" and "price" as
    // their last names, which gives "shop.price". Lists leave no trace: the same object within a
    // list under "shop" gives the same place.
    for (const Open& object : open) place += (place.empty() ? "" : ".") + object.last;
    doubles.push_back(place);
    return true;
  };
  // What is no JSON is told by whoever reads it.
  (void)nlohmann::json::parse(json, check, false, true);
  // When the text breaks off or goes wrong, the doubles found up to there are still returned.
  return doubles;
}

// Makes a new Compiler each time, as run empties the one it is called on.
CompiledContent compileContent(const fs::path& contentFolder) {
  return Compiler(contentFolder).run(contentFolder);
}

}  // namespace mirrowen
