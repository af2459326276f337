/*
 * Turns a model's data into the bytes of its file and back, as JSON or as binary records. Both
 * directions wrap the data with its version and choose the format by the model's persistence type,
 * not by looking at the bytes, so a file has to be read with the type it was written with.
 */
#include "services/ModelFile.h"

#include <stdexcept>

#include "content/framework/RecordWriter.h"
#include "content/framework/VeskJson.h"
#include "state/models/IPersistentModel.h"

namespace mirrowen {

static constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";

std::string ModelFile::write(const IPersistentModel& model, const Ref<VeskItem>& dto) {
  const Ref<VeskVersionWrapper> wrapper = VeskDataVersion::Wrap(dto);
  if (model.persistenceType() == PersistenceType::Json) return VeskJson::Write(*wrapper);
  RecordWriter writer;
  const std::span<const uint8_t> bytes = writer.writeRoot(*wrapper);
  // Copies the bytes by their length, so zero bytes among them survive.
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

Ref<VeskVersionWrapper> ModelFile::read(const IPersistentModel& model, std::string_view bytes) {
  Ref<VeskVersionWrapper> wrapper;
  if (model.persistenceType() == PersistenceType::Json) {
    // Only a mark at the very start is dropped, three bytes; other text goes on unchanged.
    if (bytes.starts_with(byteOrderMark)) bytes.remove_prefix(byteOrderMark.size());
    wrapper = VeskDataVersion::UnwrapJson(bytes, model.GetDtoType());
  } else {
    wrapper = VeskDataVersion::Unwrap({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()},
                                      model.GetDtoType());
  }
  const std::string loading = "Loading model " + std::string(model.name());
  // Whoever calls gets a valid wrapper with data in it, or an exception that names the model.
  if (!wrapper->IsValid()) throw std::runtime_error(loading + " has return an invalid Wrapper.");
  if (!wrapper->m_data) throw std::runtime_error(loading + " has return Null Data.");
  return wrapper;
}

}  // namespace mirrowen
