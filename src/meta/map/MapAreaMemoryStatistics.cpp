/*
 * Adds up the bytes of the pictures that loaded scenes hold. One pass lists for each scene the
 * pictures that no earlier one had; from that list come either a total with a stored summary, or a
 * log entry that names each picture. Both ways measure afresh, so neither has to be called before
 * the other.
 */
#include "meta/map/MapAreaMemoryStatistics.h"

#include <cstdio>
#include <unordered_set>

#include "engine/draw/Picture.h"
#include "foundation/Log.h"
#include "meta/map/MapArt.h"
#include "meta/map/MapScene.h"

namespace mirrowen {

namespace {

struct ScenePictures {
  std::string sceneName;
  std::vector<std::pair<std::string, size_t>> pictures;
  size_t bytes = 0;
};

std::vector<ScenePictures> measure(const std::vector<Ref<MapScene>>& allScenes) {
  std::vector<ScenePictures> scenes;
  std::unordered_set<uint64_t> seen;
  for (const Ref<MapScene>& scene : allScenes) {
    // A scene can be loaded and still have no art; it is left out of the number of scenes too.
    if (scene->loadState() != LoadState::Loaded || !scene->art()) continue;
    ScenePictures& found = scenes.emplace_back();
    found.sceneName = scene->definition()->id();
    scene->art()->eachPicture([&](std::string_view name, const Picture& picture) {
      // The id decides, not the name. A scene whose pictures were all counted before stays in the
      // list, with 0 bytes.
      if (!seen.insert(picture.id()).second) return;
      found.pictures.emplace_back(name, picture.bytes());
      found.bytes += found.pictures.back().second;
    });
  }
  return scenes;
}

std::string megabytes(size_t bytes) {
  char text[32];
  std::snprintf(text, sizeof text, "%.2fMB", double(bytes) / (1 << 20));
  return text;
}

}  // namespace

int32_t MapAreaMemoryStatistics::GetTextureMemoryInUse(const std::vector<Ref<MapScene>>& allScenes) {
  size_t bytes = 0, count = 0;
  std::string lines;
  const std::vector<ScenePictures> scenes = measure(allScenes);
  for (const ScenePictures& scene : scenes) {
    bytes += scene.bytes;
    count += scene.pictures.size();
    lines += "\n" + scene.sceneName + ": " + megabytes(scene.bytes);
  }
  constexpr size_t megabyte = 1 << 20;
  // Adding one byte less than a megabyte rounds up: 2621440 bytes, which are 2.5 MB, give 3670015
  // / 1048576 = 3, while 0 stays 0.
  const auto total = int32_t((bytes + megabyte - 1) / megabyte);
  constexpr const char* start = "MapAreaMemoryStats => ";
  m_summary = start + ("Number of Scenes: " + std::to_string(scenes.size())) + "\n" + start +
              "Number of Textures: " + std::to_string(count) + "\n" + start +
              "Texture Size: " + std::to_string(total) + lines;
  return total;
}

void MapAreaMemoryStatistics::PrintMapTextureStats(const std::vector<Ref<MapScene>>& allScenes) {
  size_t bytes = 0, count = 0;
  std::string lines;
  for (const ScenePictures& scene : measure(allScenes)) {
    bytes += scene.bytes;
    count += scene.pictures.size();
    lines += "Scene => " + scene.sceneName + "\n";
    for (const auto& [name, size] : scene.pictures) lines += name + ": " + megabytes(size) + "\n";
  }
  Log::MessageRelease("===== DETAILED MEMORY STATS =====\nTexture Count: " + std::to_string(count) +
                      ", Texture Size: " + megabytes(bytes) + "\n" + lines + "====================");
}

}  // namespace mirrowen
