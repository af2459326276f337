#pragma once

#include <deque>
#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/Event.h"
#include "engine/Guid.h"
#include "engine/World.h"
#include "engine/draw/Picture.h"

namespace engine {

class Template;

// One asset being loaded, or there. All who want it share it: the asset stays for as long as somebody holds
// its load, and letting go of the last one releases it, also while it is still on its way.
class AssetLoad : public Object {
 public:
  explicit AssetLoad(const Guid& guid) : guid(guid) {}

  const Guid guid;
  // Raised once, in a later frame than the one that asked. Who finds the load done need not listen.
  Event<AssetLoad&> completed;

  bool done() const { return m_done; }
  bool succeeded() const { return m_done && m_asset; }
  // A Template, a Picture, or null.
  Object* asset() const { return m_asset.get(); }
  // What objects are made from: the template, or for a picture one that shows it.
  Template* source() const;
  // Why it failed.
  const std::string& error() const { return m_error; }

 private:
  friend class Assets;

  bool m_done = false;
  Ref<Object> m_asset;
  Ref<Template> m_source;
  std::string m_error;
  Picture::Readings m_reading;
};

// Everything in the assets folder, found by guid. A file's guid comes from its path there, without the
// ending: guidOfPath("pictures/tulip"). Loading takes a few milliseconds of each frame, never more.
class Assets : public Object {
 public:
  Assets(World& world, std::filesystem::path folder);

  // Never null: what does not exist fails like any other load.
  Ref<AssetLoad> load(const Guid& guid);
  // At once, for what can't wait. Null when it fails; the console then says why.
  Ref<Object> loadNow(const Guid& guid);

  // Whether somebody holds a load of it that has succeeded.
  bool isLoaded(const Guid& guid) const;

  // Finds files that are new in the folder.
  void Refresh();

  bool exists(const Guid& guid) const { return m_files.contains(guid); }
  // The path that a guid comes from, for messages; empty when there is no such file.
  std::string pathOf(const Guid& guid) const;

 private:
  void work();
  void finish(AssetLoad& load);
  Ref<Object> read(const Guid& guid, std::string& error);

  const std::filesystem::path m_folder;
  std::unordered_map<Guid, std::filesystem::path> m_files;
  std::unordered_map<Guid, Weak<AssetLoad>> m_loads;
  std::deque<Weak<AssetLoad>> m_waiting;
};

}  // namespace engine
