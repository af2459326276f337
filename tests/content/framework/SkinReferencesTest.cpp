/*
 * Checks how references inside a record reach their target through a skin. A window holds two
 * references that name only a key, and the house around it supplies the mapping that turns the key
 * into an asset or an item. The test first links the window to the house, then moves the house
 * into a street whose skin takes over, and looks up the same references after each change.
 */
#include <gtest/gtest.h>

#include "content/framework/Fields.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskItemUtil.h"

namespace mirrowen {

class Window : public VeskItem {
 public:
  SkinAssetReference m_frame;
  SkinItemReference m_guest;
  MIRROWEN_RECORD(Window, VeskItem)
};

class House : public VeskTableItem, public IContextSkinnedVeskObject {
 public:
  SkinObjectDefinition* GetSkin() const override { return own.get(); }
  SkinItemId* GetSkinReferenceId() const override { return reference.get(); }
  ISkinnedVeskObject* GetSkinContext() const override { return context; }

  Ref<Window> m_window;
  Ref<SkinObjectDefinition> own;
  Ref<SkinItemId> reference;
  // Not owned. While it is null the house uses its own skin; once it and the reference are set,
  // the skin of the context decides.
  ISkinnedVeskObject* context = nullptr;
  MIRROWEN_RECORD(House, VeskTableItem)
};

MIRROWEN_FIELDS(Window, FIELD(0, m_frame), FIELD(1, m_guest))
MIRROWEN_FIELDS(House, FIELD(1, m_window))

template <class Entry, class Reference>
static Ref<Entry> entry(const Ref<SkinItemId>& key, const Reference& reference) {
  auto entry = make<Entry>();
  entry->m_key.setValue(key.get());
  entry->m_reference = reference;
  return entry;
}

TEST(SkinReferences, LookInTheSkinOfTheNearestSkinnedObject) {
  const auto frame = make<SkinItemId>();
  const auto wood = make<VeskAssetReferenceWrapper>();
  wood->m_AssetGUID = "wood";
  House house;
  house.own = make<SkinObjectDefinition>();
  // Both entries have the same key. The frame, an asset reference, takes the wood from the second,
  // and the guest, an item reference, takes the item from the first, which is the key itself.
  house.own->m_mapping = {entry<SkinReferenceKeyValue>(frame, VeskItemReference<VeskTableItem>(frame.get())),
                          entry<SkinAssetKeyValue>(frame, wood)};
  house.m_window = make<Window>();
  house.m_window->m_frame.setValue(frame.get());
  house.m_window->m_guest.setValue(frame.get());
  EXPECT_EQ(house.m_window->m_frame.AssetWrapper(), nullptr);  // not yet part of the house
  VeskItemUtil::PropagateParent(house);
  EXPECT_EQ(house.m_window->m_frame.AssetWrapper(), wood.get());
  EXPECT_EQ(house.m_window->m_guest.Asset(), frame.get());

  // Shown in a street whose skin dresses such houses in another one.
  const auto gold = make<VeskAssetReferenceWrapper>();
  gold->m_AssetGUID = "gold";
  const auto festive = make<SkinObjectDefinition>();
  festive->m_mapping = {entry<SkinAssetKeyValue>(frame, gold)};
  House street;
  street.own = make<SkinObjectDefinition>();
  house.reference = make<SkinItemId>();
  house.context = &street;
  EXPECT_EQ(house.m_window->m_frame.AssetWrapper(),
            nullptr);  // the street has no skin for it, its own doesn't count
  // Now the lookup takes two steps: the street maps the house's reference to the festive skin, and
  // that skin maps the frame to gold.
  street.own->m_mapping = {
      entry<SkinReferenceKeyValue>(house.reference, VeskItemReference<VeskTableItem>(festive.get()))};
  EXPECT_EQ(house.m_window->m_frame.AssetWrapper(), gold.get());
  // The entry still holds gold, but one marked as null counts as no asset.
  festive->m_mapping[0]->m_isNull = true;
  EXPECT_EQ(house.m_window->m_frame.AssetWrapper(), nullptr);
}

}  // namespace mirrowen
