#pragma once

namespace mirrowen {

// Builds the meta game and its content anew: after a change of language, a cloud save or an update. In the
// shell's context.
class IMetaReloader {
 public:
  // At once, or, while a purchase runs, as soon as it is done.
  virtual void TryReload() = 0;

 protected:
  ~IMetaReloader() = default;
};

}  // namespace mirrowen
