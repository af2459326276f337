#pragma once

#include "content/framework/VeskDatabase.h"

namespace mirrowen {

// The game's sixteen content databases, made empty, in the order in which they are loaded.
class CmsInstance {
 public:
  CmsInstance();

  VeskDatabase* GetDatabase(std::string_view id) const;
  const std::vector<Ref<VeskDatabase>>& GetDatabaseList() const { return m_databases; }

 private:
  std::vector<Ref<VeskDatabase>> m_databases;
};

}  // namespace mirrowen
