#pragma once

#include <filesystem>
#include <string>

#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

// What the program is told about the machine it runs on.
struct Device : Object {
  // The language that the player has chosen for the device, like "en" or "pt-BR".
  std::string language;
  // Where the program keeps its files.
  std::filesystem::path dataFolder;
  // How wide the strips at the edges of the screen are that notches and round corners may cover, in pixels.
  // To see how the game does with them: COVERED_EDGES=left,right,top,bottom ./play
  Insets coveredEdges;
  // What the player calls the device, and what its maker does; either may be empty.
  std::string name;
  std::string model;
  std::string system;  // "Linux 6.1.0"
  int32_t systemMemoryMB = 0;
  // Either may be unknown.
  std::string processorName;
  int32_t processorMHz = 0;

  static Device detect(const char* program);
  // The screen goes dark by itself only while this is off.
  static void keepAwake(bool isOn);
  // For the player to put in elsewhere.
  static void copyToClipboard(const std::string& text);
};

// What the program takes of the memory now, in megabytes; -1 when that can't be told.
float measureProcessMemory();

}  // namespace engine
