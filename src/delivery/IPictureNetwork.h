#pragma once

#include <string>

#include "engine/Async.h"
#include "foundation/InjectionContext.h"

namespace engine {
class Picture;
}

namespace mirrowen {

// Pictures that stand on the net, for whoever has an address.
class IPictureNetwork {
 public:
  static constexpr InjectionContext Context = InjectionContext::Shell;

  // Null for one that can't be had, or is too much for a device.
  virtual engine::Async<engine::Ref<engine::Picture>> GetPicture(std::string url) = 0;

 protected:
  ~IPictureNetwork() = default;
};

}  // namespace mirrowen
