/*
 * Hands text to SDL's clipboard; a failure only leaves a warning in the console.
 */
#include "engine/Clipboard.h"

#include <SDL.h>

#include "engine/Console.h"

namespace engine {

void copyToClipboard(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) {
    Console::write(ConsoleLevel::Warning, std::string("Nothing was copied: ") + SDL_GetError());
  }
}

}  // namespace engine
