#include "engine/Links.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <sstream>

#include "engine/Console.h"

namespace engine {

static bool isWebLink(std::string url) {
  std::ranges::transform(url, url.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  return (url.starts_with("https://") || url.starts_with("http://")) &&
         std::ranges::none_of(url, [](unsigned char c) { return c <= ' '; });
}

// What a link tells its page may be about the player, and belongs in no log.
static std::string withoutDetails(const std::string& url) {
  const size_t host = url.find("://");
  return url.substr(0, std::min(url.find_first_of("/?", host == url.npos ? 0 : host + 3), size_t(100)));
}

// What SDL starts to open a link. It reports no error without it.
static bool isOpenerInstalled() {
  const char* path = std::getenv("PATH");
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');) {
    if (access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
  }
  return false;
}

// The system starts a program for it, with the link as one word.
static bool openAnything(const std::string& url) {
  if (Links::opener ? Links::opener(url) : isOpenerInstalled() && SDL_OpenURL(url.c_str()) == 0) return true;
  Console::error("Nothing here can open " + withoutDetails(url));
  return false;
}

bool Links::open(const std::string& url) {
  if (isWebLink(url)) return openAnything(url);
  Console::error("Won't open what is no web link: " + withoutDetails(url));
  return false;
}

bool Links::mail(const std::string& address, std::string_view subject, std::string_view body) {
  return openAnything("mailto:" + percentEncoded(address) + "?subject=" + percentEncoded(subject) +
                      "&body=" + percentEncoded(body));
}

std::string Links::percentEncoded(std::string_view text) {
  static constexpr char digits[] = "0123456789ABCDEF";
  std::string encoded;
  for (const unsigned char c : text) {
    if (std::isalnum(c) || std::string_view("-_.~").find(char(c)) != std::string_view::npos) {
      encoded += char(c);
    } else {
      encoded += {'%', digits[c >> 4], digits[c & 15]};
    }
  }
  return encoded;
}

}  // namespace engine
