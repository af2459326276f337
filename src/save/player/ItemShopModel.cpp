/*
 * Replaces the seen announcement ids, keeping each once in order of first appearance: a, b, a
 * becomes a, b.
 */
#include "save/player/ItemShopModel.h"

#include "foundation/CollectionUtil.h"

namespace mirrowen {

void ItemShopModel::UpdateSeenAnnouncementIds(const std::vector<std::string>& ids) {
  std::vector<std::string> seen;
  for (const std::string& id : ids) {
    if (!contains(seen, id)) seen.push_back(id);
  }
  edit().m_seenAnnouncementIds = std::move(seen);
}

}  // namespace mirrowen
