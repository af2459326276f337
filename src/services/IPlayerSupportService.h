#pragma once

#include <string>

namespace mirrowen {

// Where players write when they need help.
class IPlayerSupportService {
 public:
  virtual void Login(const std::string& userId) = 0;

 protected:
  ~IPlayerSupportService() = default;
};

}  // namespace mirrowen
