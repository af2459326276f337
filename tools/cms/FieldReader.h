#pragma once

#include <nlohmann/json_fwd.hpp>
#include <set>
#include <string>

#include "ContentCompiler.h"
#include "RowIndex.h"
#include "engine/Time.h"

namespace mirrowen {

// Fills records from what authors write for them; content/README.md tells how. Whatever can't be read is
// noted as a mistake, with the place where it stands, and left out.
class FieldReader {
 public:
  using Json = nlohmann::ordered_json;

  FieldReader(const RowIndex& rows, std::filesystem::path assets, CompiledContent& content);

  void readRecord(VeskItem& record, const Json& json, const std::string& place);
  void readField(const Field& field, VeskItem& record, const Json& json, const std::string& place);

  // The class of that name, or the declared one for no name. Null, and a mistake, when it can't be stored.
  const RecordType* chooseType(const RecordType& declared,
                               const IVeskUnion* family,
                               const std::string& name,
                               const std::string& place);

 private:
  void readValue(const FieldType& type,
                 const IVeskUnion* family,
                 void* value,
                 const Json& json,
                 const std::string& place);
  void readNumbers(const FieldType& type, void* numbers, const Json& json, const std::string& place);
  void readChild(const FieldType& type,
                 const IVeskUnion* family,
                 RefBase& child,
                 const Json& json,
                 const std::string& place);
  void readVariable(const FieldType& type, void* variable, const Json& json, const std::string& place);
  template <class T>
  void readInteger(const FieldType& type, T& value, const Json& json, const std::string& place);
  void mistake(const std::string& place, const std::string& text) {
    m_content.mistakes.push_back(place + ": " + text);
  }

  const RowIndex& m_rows;
  const std::filesystem::path m_assets;
  std::set<std::string> m_pictures;
  CompiledContent& m_content;
};

// The class of the family that a value names with "type", or nothing.
std::string typeIn(const FieldReader::Json& json, const IVeskUnion* family);
// How authors call a field or a record class.
std::string authoredName(const Field& field);
std::string authoredName(const RecordType& type);

}  // namespace mirrowen
