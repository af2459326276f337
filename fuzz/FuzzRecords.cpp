// Reads any bytes as content databases and as saves. Whatever they are, the end is a record or one
// ContentError. fuzz/run starts it. The first byte of an input says which root the rest is read as.
#include <filesystem>
#include <fstream>
#include <iterator>

#include "content/data/CmsInstance.h"
#include "content/framework/ContentError.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskJson.h"
#include "save/records/SaveRecords.h"
#include "support/FilledRecord.h"

using namespace mirrowen;

static void writeInput(const std::string& name, size_t root, const std::vector<uint8_t>& buffer) {
  std::ofstream file("inputs/" + name, std::ios::binary);
  file.put(char(root));
  file.write(reinterpret_cast<const char*>(buffer.data()), std::streamsize(buffer.size()));
}

// To begin with: the game's own content, and a save of every kind.
extern "C" int LLVMFuzzerInitialize(int*, char***) {
  if (!std::filesystem::create_directory("inputs")) return 0;
  const CmsInstance content;
  size_t root = 0;
  for (const Ref<VeskDatabase>& database : content.GetDatabaseList()) {
    std::ifstream file("Cms/" + database->id(), std::ios::binary);
    writeInput(database->id(), root++, {std::istreambuf_iterator<char>(file), {}});
  }
  for (const RecordType* save : saveRecords) {
    writeInput(std::string(save->name), root++, filledRecord(*save)->ToBuffer());
  }
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  const std::span<const uint8_t> buffer(data + 1, size - 1);
  const CmsInstance content;
  const auto& databases = content.GetDatabaseList();
  const size_t root = data[0] % (databases.size() + saveRecords.size());
  VeskCmsRegistry registry;
  Ref<VeskItem> record;
  if (root < databases.size()) {
    registry.AddDatabase(*databases[root]);
    record = databases[root];
  } else {
    record = saveRecords[root - databases.size()]->create();
  }
  try {
    record->FromBuffer(buffer);
  } catch (const ContentError&) {
    return 0;
  }
  registry.PropagateRegistry(*record);
  // What could be read can be written, and reads back.
  const std::vector<uint8_t> written = record->ToBuffer();
  record->FromBuffer(written);
  try {
    VeskJson::Read(*record, VeskJson::Write(*record));
  } catch (const ContentError&) {
  }
  return 0;
}
