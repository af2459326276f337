#include "engine/Device.h"

#include <SDL.h>

#include <memory>
#include <stdexcept>

namespace engine {

Device Device::detect(const char* program) {
  Device device;
  const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
  device.language = locales && locales->language ? locales->language : "en";
  if (locales && locales->country) device.language += std::string("-") + locales->country;

  const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetPrefPath("", program), SDL_free);
  if (!folder)
    throw std::runtime_error(std::string("There is no folder to keep files in: ") + SDL_GetError());
  device.dataFolder = folder.get();
  return device;
}

}  // namespace engine
