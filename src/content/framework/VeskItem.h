#pragma once

#include <cstddef>
#include <span>
#include <string>
#include <vector>

#include "content/framework/RecordType.h"
#include "engine/Guid.h"

namespace mirrowen {

class ICmsRegistry;
class VeskItem;

// A node of the content tree: a record, or a reference inside one.
class IVeskCmsItem {
 public:
  // What a walk over children calls. It borrows the function, for the length of the walk.
  class CmsChildDelegate {
   public:
    template <class F>
    CmsChildDelegate(const F& function)
        : m_function(&function),
          m_call([](const void* f, IVeskCmsItem& child) { (*static_cast<const F*>(f))(child); }) {}
    void operator()(IVeskCmsItem& child) const { m_call(m_function, child); }

   private:
    const void* m_function;
    void (*m_call)(const void* function, IVeskCmsItem& child);
  };

  virtual void CmsSetParent(VeskItem* parent) = 0;
  virtual void CmsInsertRegistry(ICmsRegistry&) {}
  virtual void CmsRemoveRegistry() {}
  virtual void CmsClearCache() {}
  virtual bool CmsHasChildren() const { return false; }
  virtual void CmsChildrenCallback(const CmsChildDelegate&) {}

 protected:
  ~IVeskCmsItem() = default;
};

// The base of every record: all that the game reads as content and all that a player's progress is saved in.
// A record is a plain class with public members and one table of its fields (MIRROWEN_RECORD here,
// MIRROWEN_FIELDS in Fields.h). Records form a tree in which everyone knows their parent.
//
// A record is stored as a FlatBuffers table with a fixed slot for each field; slot 0 holds the table of the
// base class where that is a record with fields of its own.
class VeskItem : public Object, public IVeskCmsItem {
 public:
  static const RecordType Record;
  virtual const RecordType& recordType() const { return Record; }

  // The record as a buffer of its own.
  std::vector<uint8_t> ToBuffer() const;
  // Overwrites every field. Throws ContentError when the buffer is damaged; the record then holds what was
  // read up to there and must not be used.
  void FromBuffer(std::span<const uint8_t> buffer);

  // The member of that stored name, or null when there is none to be had (RecordType::find) or it has another
  // type.
  template <class T>
  T* TryGet(std::string_view fieldName);

  VeskItem* CmsParent() const { return m_cmsParent.get(); }
  void CmsSetParent(VeskItem* parent) override { m_cmsParent = parent; }
  bool CmsHasChildren() const override;
  void CmsChildrenCallback(const CmsChildDelegate& callback) override;

  void Dispose();

 protected:
  friend class RecordWriter;
  friend class RecordReader;

  // For classes that keep something beside their fields.
  virtual void OnBeforeSerializeToBuffer() {}
  virtual void OnAfterDeserializeFromBuffer() {}
  virtual void OnDispose() {}

 private:
  Weak<VeskItem> m_cmsParent;
};

// Inside a record class: names it and ties it to its table of fields. The base is written out so that the
// table can name it: class Chest : public VeskTableItem { public: …; MIRROWEN_RECORD(Chest, VeskTableItem) };
#define MIRROWEN_RECORD(Class, BaseClass)     \
 public:                                      \
  using Base = BaseClass;                     \
  static const ::mirrowen::RecordType Record; \
  const ::mirrowen::RecordType& recordType() const override { return Record; }

}  // namespace mirrowen
