#pragma once

#include "content/framework/VeskAssetReferenceWrapper.h"
#include "content/framework/VeskItemReference.h"

namespace mirrowen {

class SkinObjectDefinition;

// A key that skins map to content: the same record looks different under another skin.
class SkinItemId : public VeskTableItem {
  MIRROWEN_RECORD(SkinItemId, VeskTableItem)
};

// An object that shows itself, and all records below it, in a skin.
class ISkinnedVeskObject {
 public:
  virtual SkinObjectDefinition* GetSkin() const = 0;

 protected:
  ~ISkinnedVeskObject() = default;
};

// A skinned object that can take its skin from where it is shown: the context's skin maps the reference id to
// it.
class IContextSkinnedVeskObject : public ISkinnedVeskObject {
 public:
  virtual SkinItemId* GetSkinReferenceId() const = 0;
  virtual ISkinnedVeskObject* GetSkinContext() const = 0;
  bool HasValidSkinContextReference() const { return GetSkinReferenceId() && GetSkinContext(); }
  SkinObjectDefinition* GetContextSkin() const;

 protected:
  ~IContextSkinnedVeskObject() = default;
};

// A running object that offers a skin context to what is shown under it.
class ISkinContextProvider {
 public:
  virtual ISkinnedVeskObject* GetSkinContext() const = 0;

 protected:
  ~ISkinContextProvider() = default;
};

// How a record names what the skin of the nearest skinned object above it decides.
class AbstractSkinItemReference : public VeskItemReference<SkinItemId> {
 public:
  using VeskItemReference::VeskItemReference;
  void CmsSetParent(VeskItem* parent) override { m_cmsParent = parent; }

 protected:
  // The skin that the key is to be looked up in, or null.
  SkinObjectDefinition* skin() const;

 private:
  Weak<VeskItem> m_cmsParent;
};

// Leads to a content row of the skin.
class SkinItemReference : public AbstractSkinItemReference {
 public:
  using AbstractSkinItemReference::AbstractSkinItemReference;
  VeskTableItem* Asset() const;
};

// Leads to an asset of the skin.
class SkinAssetReference : public AbstractSkinItemReference {
 public:
  using AbstractSkinItemReference::AbstractSkinItemReference;
  VeskAssetReferenceWrapper* AssetWrapper() const;
};

// One key of a skin and what it stands for: nothing in this class, a row or an asset in the two below.
class AbstractSkinKV : public VeskItem {
 public:
  VeskItemReference<SkinItemId> m_key;
  bool m_isNull = false;
  MIRROWEN_RECORD(AbstractSkinKV, VeskItem)
};

class SkinReferenceKeyValue : public AbstractSkinKV {
 public:
  VeskItemReference<VeskTableItem> m_reference;
  MIRROWEN_RECORD(SkinReferenceKeyValue, AbstractSkinKV)
};

class SkinAssetKeyValue : public AbstractSkinKV {
 public:
  Ref<VeskAssetReferenceWrapper> m_reference;
  MIRROWEN_RECORD(SkinAssetKeyValue, AbstractSkinKV)
};

extern const IVeskUnion AbstractSkinKVInheritance;

// A skin.
class SkinObjectDefinition : public VeskTableItem {
 public:
  // The first asset that the skin has for the key, or null.
  VeskAssetReferenceWrapper* GetSkinAsset(const SkinItemId& key) const;
  // The first row that the skin has for the key, or null.
  VeskTableItem* GetSkinItemRef(const SkinItemId& key) const;

  std::vector<Ref<AbstractSkinKV>> m_mapping;
  MIRROWEN_RECORD(SkinObjectDefinition, VeskTableItem)
};

}  // namespace mirrowen
