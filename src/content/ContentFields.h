#pragma once

#include "content/CMSService.h"
#include "content/framework/ContentError.h"
#include "content/framework/VeskJson.h"
#include "engine/ComponentType.h"
#include "engine/Hash.h"
#include "foundation/Log.h"

namespace mirrowen {

// What components have of the content in their fields, written into their templates.

// A row of the content, written by its path: "settings/timerDefinitions/energy".
template <class T>
class CmsItemReference {
 public:
  Guid guid() const { return m_guid; }
  void setGuid(const Guid& guid) { m_guid = guid; }

  // Null while no content is there, and when there is no such row or it is no T.
  T* value() const {
    if (!m_row || m_row->guid() != m_guid) {
      VeskIdentifiedItem* row =
          CMSService::IsRunning() ? CMSService::SharedRegistry().GetItem(m_guid) : nullptr;
      m_row = row && row->recordType().isA(T::Record) ? static_cast<T*>(row) : nullptr;
    }
    return m_row.get();
  }

 private:
  Guid m_guid;
  mutable Weak<T> m_row;
};

// A record of the component's own, written as VeskJson.h shows.
template <class T>
class VeskBehaviour {
 public:
  // Never null. Its references lead into the content that is there at the moment.
  T& VeskItem() const {
    if (CMSService::IsRunning() && m_registry.get() != &CMSService::SharedRegistry()) {
      m_registry = &CMSService::SharedRegistry();
      m_registry->PropagateRegistry(*m_veskItem);
    }
    return *m_veskItem;
  }
  // False when the text is wrong: the log says why.
  bool read(std::string_view json) try {
    const auto record = make<T>();
    VeskJson::Read(*record, json);
    m_veskItem = record;
    m_registry.reset();
    return true;
  } catch (const ContentError& error) {
    Log::Error(error.what());
    return false;
  }

 private:
  Ref<T> m_veskItem = make<T>();
  mutable Weak<VeskCmsRegistry> m_registry;
};

}  // namespace mirrowen

namespace engine {

template <class T>
struct ValueTypeOf<mirrowen::CmsItemReference<T>> {
  static bool read(void* field, const std::string& path) {
    static_cast<mirrowen::CmsItemReference<T>*>(field)->setGuid(guidOfPath(path));
    return true;
  }
  static constexpr ValueType type{.kind = ValueKind::Other, .read = read};
};

template <class T>
struct ValueTypeOf<mirrowen::VeskBehaviour<T>> {
  static bool read(void* field, const std::string& json) {
    return static_cast<mirrowen::VeskBehaviour<T>*>(field)->read(json);
  }
  static constexpr ValueType type{.kind = ValueKind::Other, .read = read};
};

}  // namespace engine
