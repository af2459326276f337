#pragma once

#include <string>
#include <string_view>

#include "engine/Guid.h"
#include "foundation/Engine.h"

namespace mirrowen {

class VeskIdentifiedItem;

// The identity of a content row as game state keeps it: the readable id and the guid, written as "id|guid".
// Either may be unknown.
class CmsId {
 public:
  CmsId() = default;
  CmsId(std::string id, const Guid& guid) : m_Id(std::move(id)), m_Guid(guid) {}
  explicit CmsId(const VeskIdentifiedItem& item);
  explicit CmsId(const Guid& guid) : m_Guid(guid) {}
  // "id", a guid, or "id|guid"; blank texts give no identity.
  static CmsId parse(std::string_view text);

  bool IsValid() const { return !m_Id.empty() || !m_Guid.empty(); }
  std::string ToString() const;

  // Two identities match when their guids do, or their ids do: so never use one as a hash key.
  bool Equals(const CmsId& other) const;
  bool Equals(const VeskIdentifiedItem& item) const;
  bool Equals(const Guid& guid) const { return !guid.empty() && guid == m_Guid; }
  bool Equals(std::string_view text) const;
  friend bool operator==(const CmsId& a, const CmsId& b) { return a.Equals(b); }

  std::string m_Id;
  Guid m_Guid;
};

}  // namespace mirrowen
