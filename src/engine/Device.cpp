/*
 * Collects what can be learned about the machine from SDL, the system's files and the environment,
 * and offers a few services of the desktop. Device::detect fills one Device from the helpers above
 * it. The folder for files is the one thing it can't do without: it throws when there is none.
 */
#include "engine/Device.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <stdexcept>

#include "engine/Console.h"

namespace engine {

static std::string detectModel() {
  std::string model;
  for (const char* file : {"/sys/devices/virtual/dmi/id/product_name", "/proc/device-tree/model"}) {
    // Reading up to a zero byte suits both files: the device tree ends its text with one, and the
    // other file is read whole. An unreadable or empty file leads on to the next, and without
    // either the model stays empty.
    if (std::getline(std::ifstream(file), model, '\0')) break;
  }
  return model.substr(0, model.find('\n'));
}

static std::string detectSystem() {
  utsname system = {};
  uname(&system);
  return std::string(system.sysname) + " " + system.release;
}

static void detectProcessor(Device& device) {
  std::ifstream file("/proc/cpuinfo");
  for (std::string line; std::getline(file, line);) {
    const size_t colon = line.find(": ");
    if (colon == line.npos) continue;
    // Phones name the whole chip, behind its parts.
    if (line.starts_with("model name") || line.starts_with("Hardware"))
      device.processorName = line.substr(colon + 2);
    if (line.starts_with("cpu MHz")) device.processorMHz = std::atoi(&line[colon + 2]);
  }
  int32_t kilohertz = 0;
  // The highest frequency, where the system tells it, replaces the current one from above: 3600000
  // kHz gives 3600.
  if (std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") >> kilohertz)
    device.processorMHz = kilohertz / 1000;
}

static Insets detectCoveredEdges() {
  Insets edges;
  const char* text = std::getenv("COVERED_EDGES");
  // The order is left, right, top, bottom. If the text breaks off early, the remaining edges keep
  // their initial values.
  if (text) std::sscanf(text, "%d,%d,%d,%d", &edges.left, &edges.right, &edges.top, &edges.bottom);
  // One edge may be negative if its opposite makes up for it: -10 and 30 pass, -40 and 30 don't.
  // The sums are made in 64 bits so that they can't overflow.
  if (int64_t(edges.left) + edges.right >= 0 && int64_t(edges.top) + edges.bottom >= 0) return edges;
  Console::write(ConsoleLevel::Warning,
                 "Skipping Safe Zone application due to the fact that it's bigger than the screen. "
                 "COVERED_EDGES=" +
                     std::string(text));
  return {};
}

Device Device::detect(const char* program) {
  Device device;
  const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
  // With a country the result reads like "de-AT"; without any locale it is "en".
  device.language = locales && locales->language ? locales->language : "en";
  if (locales && locales->country) device.language += std::string("-") + locales->country;

  const std::unique_ptr<char, void (*)(void*)> folder(SDL_GetPrefPath("", program), SDL_free);
  if (!folder)
    throw std::runtime_error(std::string("There is no folder to keep files in: ") + SDL_GetError());
  device.dataFolder = folder.get();

  char name[256] = {};
  // The last byte stays zero, so even a name that was cut short is terminated.
  gethostname(name, sizeof name - 1);
  device.name = name;
  device.model = detectModel();
  device.system = detectSystem();
  device.coveredEdges = detectCoveredEdges();
  device.systemMemoryMB = SDL_GetSystemRAM();
  detectProcessor(device);
  return device;
}

float measureProcessMemory() {
  int64_t pages = 0, resident = -1;
  std::ifstream("/proc/self/statm") >> pages >> resident;
  // The file counts in pages: 25600 of 4096 bytes give 100 MB. If it can't be read, resident keeps
  // its -1, and so the caller gets -1.
  return resident < 0 ? -1 : float(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

void Device::keepAwake(bool isOn) { isOn ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void Device::copyToClipboard(const std::string& text) {
  if (SDL_SetClipboardText(text.c_str()) != 0) {
    Console::write(ConsoleLevel::Warning, std::string("Nothing was copied: ") + SDL_GetError());
  }
}

}  // namespace engine
