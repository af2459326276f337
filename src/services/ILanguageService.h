#pragma once

#include <string>

namespace mirrowen {

// Tells the backend the player's language, in which it then writes its messages.
class ILanguageService {
 public:
  // Nobody waits for it. A newer language takes the place of one that is still to be sent.
  virtual void SetLanguage(const std::string& code) = 0;

 protected:
  ~ILanguageService() = default;
};

}  // namespace mirrowen
