// Reads any bytes as content databases and as saves. Whatever they are, the end is a record or one
// ContentError.
//
// The first byte of an input says which root the rest is read as. fuzz/run makes the first inputs of the
// built content.
#include "content/data/CmsInstance.h"
#include "content/framework/ContentError.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskJson.h"
#include "save/records/SaveRecords.h"

using namespace mirrowen;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  if (size == 0) return 0;
  const std::span<const uint8_t> buffer(data + 1, size - 1);
  const CmsInstance instance;
  const auto& databases = instance.GetDatabaseList();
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
  VeskJson::Write(*record);
  return 0;
}
