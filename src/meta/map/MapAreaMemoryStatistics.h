#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "foundation/Engine.h"

namespace mirrowen {

class MapScene;

// Measures what the pictures of the loaded scenes take. What several scenes show is there only once, and
// counts for the first of them. Scenes get their pictures bit by bit, as they are seen: measure again.
class MapAreaMemoryStatistics {
 public:
  // In megabytes, of which a started one counts as a whole.
  int32_t GetTextureMemoryInUse(const std::vector<Ref<MapScene>>& allScenes);
  // Logs every picture, by scene.
  static void PrintMapTextureStats(const std::vector<Ref<MapScene>>& allScenes);

  // As last measured, in lines.
  const std::string& summary() const { return m_summary; }

 private:
  std::string m_summary;
};

}  // namespace mirrowen
