#pragma once

#include <filesystem>
#include <functional>

namespace mirrowen {

// Plays in a process of its own, and kills it just before it changes a file for the `at`-th time after
// `begin()`. False once nothing was left to kill: the run has ended by itself.
//
//   for (int at = 1; killedRun(at, [&](auto begin) { start(); begin(); buy(); }); ++at) …
bool killedRun(int at, const std::function<void(const std::function<void()>& begin)>& play);

// Calls `look` before each change of a folder, on whatever thread: what is there then is what a game that is
// killed in this moment leaves. For as long as this is there.
class EachChange {
 public:
  explicit EachChange(std::function<void()> look);
  ~EachChange();
  EachChange(const EachChange&) = delete;

  // Of files, too, where there is nothing new to look at.
  int count() const;
};

// The disk refuses to read a file, or to write it, for as long as this is there.
class BadSector {
 public:
  enum class Refuses : uint8_t { Reading, Writing };

  BadSector(const std::filesystem::path& file, Refuses what);
  ~BadSector();
  BadSector(const BadSector&) = delete;
};

}  // namespace mirrowen
