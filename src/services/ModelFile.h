#pragma once

#include <string>
#include <string_view>

#include "content/framework/VeskDataVersion.h"

namespace mirrowen {

class IPersistentModel;

// A model's record as a file, on the device and in the cloud: in a wrapper that tells which version of the
// game wrote it.
struct ModelFile {
  static std::string write(const IPersistentModel& model, const Ref<VeskItem>& dto);
  // Bytes may follow behind the record. Throws what is wrong with it.
  static Ref<VeskVersionWrapper> read(const IPersistentModel& model, std::string_view bytes);
};

}  // namespace mirrowen
