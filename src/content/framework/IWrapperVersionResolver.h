#pragma once

#include <string>

namespace mirrowen {

// A save record that can tell the version that wrote it, for saves of the time before they were wrapped with
// it.
class IWrapperVersionResolver {
 public:
  virtual std::string ResolveVersionFromData() const = 0;  // empty when nothing tells

 protected:
  ~IWrapperVersionResolver() = default;
};

}  // namespace mirrowen
