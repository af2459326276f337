#pragma once

#include <map>
#include <string>

#include "engine/Event.h"
#include "foundation/Engine.h"

namespace mirrowen {

// Links that open the game and tell it something, such as a gift. There only once the providers are enabled.
class IDeepLinkService {
 public:
  Event<const std::string&> onDeepLinkValueReceived;

  // Of the last link; empty before there was one.
  virtual std::string GetDeepLinkValue() const = 0;
  // From 1 to 10.
  virtual std::string GetDeepLinkSubValue(int32_t index) const = 0;
  // Whether the player first had to install the game.
  virtual bool GetDeferredValue() const = 0;
  virtual const std::map<std::string, std::string>& GetDeepLinkParameters() const = 0;

 protected:
  ~IDeepLinkService() = default;
};

// Tells where an install came from.
class IUAConversionTrackingService {
 public:
  virtual void SendUAConversionEvent(const std::string& conversionData) = 0;

 protected:
  ~IUAConversionTrackingService() = default;
};

}  // namespace mirrowen
