/*
 * Finds the files of a folder by guid and turns them into shared assets, a little in each frame.
 * load() queues a request; work() later takes it from the queue, has finish() read the file and
 * mark the load done, and then tells its listeners. The table of loads and the queue hold weak
 * references, so a load that nobody keeps is released, and work() passes over it.
 */
#include "engine/assets/Assets.h"

#include "engine/Console.h"
#include "engine/Crew.h"
#include "engine/Files.h"
#include "engine/FrameBudget.h"
#include "engine/Hash.h"
#include "engine/LargePages.h"
#include "engine/assets/Template.h"
#include "engine/audio/SoundFile.h"
#include "engine/draw/Picture.h"

namespace engine {

Template* AssetLoad::source() const { return m_source.get(); }

Assets::Assets(World& world, std::filesystem::path folder) : m_folder(std::move(folder)) {
  Refresh();
  world.animate.add(*this, [this, &world, seconds = 0]() mutable {
    work();
    if (world.time.unscaledNow < seconds) return;
    // The next whole second of the unscaled clock: at 12.4 this becomes 13, and the lines below
    // run again from 13.0 on.
    seconds = int(world.time.unscaledNow) + 1;
    Picture::tidy();
    if (seconds % 30 == 0 && !Crew::shared().leave(returnFreeMemory)) returnFreeMemory();
  });
}

void Assets::Refresh() {
  constexpr auto throughLinks = std::filesystem::directory_options::follow_directory_symlink;
  const size_t below = (m_folder / "").native().size();
  for (const auto& file : std::filesystem::recursive_directory_iterator(m_folder, throughLinks)) {
    if (!file.is_regular_file()) continue;
    const std::string path = file.path().native().substr(below);
    // "pictures/tulip.webp" gets the guid of "pictures/tulip". A guid that is known keeps its
    // file, so calling this again just adds, and of two files that differ in their ending alone
    // the first one found counts.
    m_files.emplace(guidOfPath(path.substr(0, path.rfind('.'))), path);
  }
}

std::string Assets::pathOf(const Guid& guid) const {
  const auto file = m_files.find(guid);
  return file == m_files.end() ? std::string() : file->second.generic_string();
}

Ref<AssetLoad> Assets::load(const Guid& guid) {
  Weak<AssetLoad>& known = m_loads[guid];
  // What is missing may have arrived since.
  if (known && (!known->done() || known->succeeded())) return known.lock();
  Ref<AssetLoad> load = make<AssetLoad>(guid);
  known = load;
  if (const auto file = m_files.find(guid); file != m_files.end() && file->second.extension() == ".webp")
    load->m_reading = Picture::readAhead({(m_folder / file->second).string()});
  m_waiting.push_back(load);
  return load;
}

Ref<Object> Assets::loadNow(const Guid& guid) {
  const Ref<AssetLoad> request = load(guid);
  // The load stays in the queue, where work() finds it done and has just the listeners left to
  // tell.
  if (!request->done()) finish(*request);
  if (!request->succeeded()) Console::error(request->error());
  return request->m_asset;
}

bool Assets::isLoaded(const Guid& guid) const {
  const auto known = m_loads.find(guid);
  return known != m_loads.end() && known->second && known->second->succeeded();
}

void Assets::work() {
  const FrameBudget budget(std::chrono::milliseconds(4));
  while (!m_waiting.empty() && budget.lasts()) {
    const Ref<AssetLoad> load = m_waiting.front().lock();
    m_waiting.pop_front();
    if (!load) continue;
    // It may be done already, through loadNow() or through a slow turn in an earlier frame.
    if (!load->done()) {
      const FrameBudget alone(std::chrono::milliseconds(2));
      finish(*load);
      // Who waits for it may take as long again.
      if (!alone.lasts()) return m_waiting.push_front(load);
    }
    load->completed.tell(*load);
  }
}

void Assets::finish(AssetLoad& load) {
  load.m_asset = read(load.guid, load.m_error);
  load.m_reading.clear();
  load.m_source = Ref<Template>(dynamic_cast<Template*>(load.asset()));
  if (dynamic_cast<Picture*>(load.asset())) {
    std::filesystem::path path = m_files.at(load.guid);
    path.replace_extension();
    load.m_source = make<Template>(
        R"({ "Image": { "preserveAspect": true, "picture": ")" + path.generic_string() + "\" } }",
        m_folder.string());
  }
  // Comes last, since done() tells others that asset, source and error are in place.
  load.m_done = true;
}

Ref<Object> Assets::read(const Guid& guid, std::string& error) {
  std::string path;
  try {
    auto file = m_files.find(guid);
    if (file == m_files.end()) {
      // It may have been made since.
      Refresh();
      file = m_files.find(guid);
    }
    if (file == m_files.end()) {
      error = "There is no asset " + guid.toString();
      return nullptr;
    }
    path = (m_folder / file->second).string();
    if (file->second.extension() == ".json") {
      // A file that can't be read becomes an empty text. The parser throws on that, and the catch
      // below makes it the load's error.
      return make<Template>(readFile(path).value_or(""), m_folder.string(), file->second.generic_string());
    }
    if (file->second.extension() == ".ogg") {
      if (file->second.begin()->string() == "music") return MusicFile::load(path);
      return SoundFile::load(path);
    }
    if (Ref<Picture> picture = Picture::load(path)) return picture;
    error = "Can't read " + path;
  } catch (const std::exception& e) {
    error = path + ": " + e.what();
  }
  return nullptr;
}

}  // namespace engine
