#include "save/player/ItemShopModel.h"

#include <algorithm>

namespace mirrowen {

void ItemShopModel::UpdateSeenAnnouncementIds(const std::vector<std::string>& ids) {
  std::vector<std::string> seen;
  for (const std::string& id : ids) {
    if (std::ranges::find(seen, id) == seen.end()) seen.push_back(id);
  }
  edit().m_seenAnnouncementIds = std::move(seen);
}

}  // namespace mirrowen
