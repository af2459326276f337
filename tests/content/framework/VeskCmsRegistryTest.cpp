/*
 * Checks a small content database together with the registry that finds its rows. Rows are added
 * to tables or read from a buffer, and can then be found by id, by guid and by path, while
 * references between them are resolved through the registry. The tests follow rows through their
 * whole life: refused, reloaded, renamed, removed and copied. A reference needs the registry to
 * have been handed to it, which loading does for the database's own content and PropagateRegistry
 * does for what was set by hand.
 */
#include <gtest/gtest.h>

#include "content/framework/ContentError.h"
#include "content/framework/SkinReferences.h"
#include "content/framework/VeskCmsRegistry.h"
#include "content/framework/VeskDatabase.h"
#include "content/framework/VeskItemUtil.h"
#include "support/Beach.h"

namespace mirrowen {

class Coast : public VeskDatabase {
 public:
  Coast() : VeskDatabase("coast") {}
  // Each table joins the database while the members are being built, which works because the base
  // class is ready before them.
  const Ref<VeskTable<Beach>> m_beaches = addTable<Beach>("beaches");
  const Ref<VeskTable<SkinItemId>> m_signs = addTable<SkinItemId>("signs");
  VeskItemReference<Beach> m_first;
  MIRROWEN_RECORD(Coast, VeskDatabase)
};

MIRROWEN_FIELDS(Coast, FIELD(1, m_beaches), FIELD(2, m_signs), FIELD(3, m_first))

static Ref<Beach> beach(const std::string& id) {
  auto beach = make<Beach>();
  beach->m_Id = id;
  beach->m_Guid = guidOfPath(id);
  return beach;
}

class VeskCmsRegistryTest : public testing::Test {
 protected:
  // The body runs after both members are built, so the coast exists although it is declared below
  // the registry.
  VeskCmsRegistryTest() { m_registry.AddDatabase(*m_coast); }

  // The file of a coast with the beaches north and south; north leads to south.
  static std::vector<uint8_t> file() {
    // This coast belongs to no registry and dies here; only its bytes leave. The references are
    // stored as guids, so nothing has to be resolved for writing.
    Coast coast;
    coast.m_beaches->Add(beach("north"));
    coast.m_beaches->Add(beach("south"));
    coast.m_beaches->GetById("north")->m_next.setGuid(guidOfPath("south"));
    coast.m_first.setGuid(guidOfPath("north"));
    return coast.ToBuffer();
  }

  VeskCmsRegistry m_registry;
  Ref<Coast> m_coast = make<Coast>();
};

TEST_F(VeskCmsRegistryTest, FindsRowsAndResolvesReferences) {
  m_coast->FromBuffer(file());
  Beach* north = m_coast->m_beaches->GetById("north");
  Beach* south = m_coast->m_beaches->GetById("south");
  ASSERT_TRUE(north && south);
  EXPECT_EQ(north->m_next.value(), south);
  EXPECT_EQ(m_coast->m_first.value(), north);

  EXPECT_EQ(m_registry.GetItem(guidOfPath("south")), south);
  EXPECT_EQ(m_registry.GetItemByPath("coast.beaches.south"), south);
  EXPECT_EQ(m_registry.GetItemByPath("coast.beaches"), m_coast->m_beaches.get());
  EXPECT_EQ(m_registry.GetItemByPath("coast.hills.south"), nullptr);
  // No row is called "gone", so the guid decides. The table of signs refuses the same guid below
  // because its row lies in another table.
  EXPECT_EQ(m_coast->m_beaches->GetById(CmsId("gone", guidOfPath("south"))), south);
  EXPECT_EQ(m_coast->m_signs->GetById(CmsId("gone", guidOfPath("south"))), nullptr);  // a beach is no sign
}

TEST_F(VeskCmsRegistryTest, ARowOfAnotherClassIsNeverTakenForTheRightOne) {
  auto sign = make<SkinItemId>();
  sign->m_Id = "sign";
  sign->m_Guid = guidOfPath("sign");
  m_coast->m_signs->Add(sign);
  m_coast->m_first.setGuid(sign->m_Guid);
  m_registry.PropagateRegistry();
  // The reference still tells which row it names, but gives no value, since a sign can't be used
  // as a beach.
  EXPECT_EQ(m_coast->m_first.rowId(), "sign");
  EXPECT_EQ(m_coast->m_first.value(), nullptr);
}

TEST_F(VeskCmsRegistryTest, ARefusedRowChangesNothing) {
  const Ref<Beach> north = beach("north");
  m_coast->m_beaches->Add(north);
  const Ref<Beach> sameId = beach("north");
  sameId->m_Guid = guidOfPath("other");
  const Ref<Beach> sameGuid = beach("other");
  sameGuid->m_Guid = guidOfPath("north");
  const Ref<Beach> nobody = make<Beach>();
  // One has a taken id, one a taken guid and one neither id nor guid. Remove has to go by the row
  // itself: sameId shares its id with north, yet asking to remove it must leave north in place.
  for (const Ref<Beach>& refused : {sameId, sameGuid, nobody}) {
    EXPECT_THROW(m_coast->m_beaches->Add(refused), ContentError);
    EXPECT_FALSE(m_coast->m_beaches->Remove(*refused));
  }
  EXPECT_THROW(m_coast->m_beaches->Add(north), ContentError);  // is there already
  EXPECT_EQ(m_coast->m_beaches->Count(), 1u);
  EXPECT_EQ(m_coast->m_beaches->GetById("north"), north.get());
  EXPECT_EQ(m_registry.GetItem(guidOfPath("north")), north.get());
  EXPECT_EQ(m_coast->m_beaches->GetById("other"), nullptr);
  EXPECT_TRUE(m_coast->m_beaches->Remove(*north));
  EXPECT_EQ(m_registry.GetItem(guidOfPath("north")), nullptr);
  // Passes only if Remove gave back both the id and the guid; otherwise Add throws.
  m_coast->m_beaches->Add(north);  // free again
}

TEST_F(VeskCmsRegistryTest, ReloadingAndEndingLeaveNoRowDangling) {
  m_coast->FromBuffer(file());
  m_registry.PropagateRegistry();
  // A copy outside the database, so reloading doesn't touch it. It must find the new north by its
  // guid and not keep a pointer to the old one.
  VeskItemReference<Beach> kept = m_coast->m_first;
  const Weak<Beach> before = kept.value();
  ASSERT_TRUE(before);
  // South was added second, so it is row 1. This reference keeps the old row alive over the
  // reload, and it must then have no parent left.
  const Ref<Beach> held =
      m_coast->m_beaches->rows()[1] ? Ref<Beach>(m_coast->m_beaches->GetById("south")) : nullptr;

  m_coast->FromBuffer(file());
  EXPECT_FALSE(before);
  EXPECT_EQ(kept.value(), m_coast->m_beaches->GetById("north"));
  EXPECT_EQ(held->parent(), nullptr);

  m_registry.Dispose();
  EXPECT_EQ(kept.value(), nullptr);
  EXPECT_EQ(m_coast->m_beaches->Count(), 0u);
  EXPECT_EQ(held->m_Id, "south");  // was no longer content
}

TEST_F(VeskCmsRegistryTest, ForgetsARowThatWasRenamed) {
  m_coast->m_beaches->Add(beach("north"));
  Beach* renamed = m_coast->m_beaches->GetById("north");
  renamed->m_Id = "arctic";
  renamed->m_Guid = guidOfPath("arctic");
  // The row was entered under its old id and guid but now carries others. Clearing must drop the
  // old entries too, or lookups would return a row that is gone.
  m_coast->m_beaches->Clear();
  EXPECT_EQ(m_coast->m_beaches->GetById("north"), nullptr);
  EXPECT_EQ(m_registry.GetItem(guidOfPath("north")), nullptr);
}

TEST_F(VeskCmsRegistryTest, CopiesStandAlone) {
  m_coast->FromBuffer(file());
  Beach& north = *m_coast->m_beaches->GetById("north");
  const Ref<Beach> copy = VeskItemUtil::Duplicate(north);
  EXPECT_EQ(copy->m_Id, "north 2");
  EXPECT_NE(copy->m_Guid, north.m_Guid);
  EXPECT_EQ(copy->m_next.value(), nullptr);
  // A duplicate starts without a registry, so its reference has the guid of south but no value
  // until this call.
  m_registry.PropagateRegistry(*copy);
  EXPECT_EQ(copy->m_next.value(), m_coast->m_beaches->GetById("south"));
  m_coast->m_beaches->Add(copy);
  // With "north 2" now in the table the next free number is 3. A copy of "north 2" counts on from
  // its number and doesn't become "north 2 2".
  EXPECT_EQ(VeskItemUtil::Duplicate(north)->m_Id, "north 3");
  EXPECT_EQ(VeskItemUtil::Duplicate(*copy)->m_Id, "north 3");
}

// The group loses dashes and blanks at its ends, and if nothing is left the id stays. Otherwise
// everything up to the replaced part goes: replacing "old" in "spring-old-item" gives
// "Event-item", replacing "spring" gives "Event-old-item". With no replaced part only the piece
// behind the last dash is kept, and an id that consists of the replaced part alone is kept whole
// behind the group.
TEST_F(VeskCmsRegistryTest, CopiesForAnotherGroupAreCalledAfterIt) {
  const struct {
    const char *id, *group, *replaced, *copy;
  } cases[] = {
      {"old-item", "-Event-", "", "Event-item"},
      {"spring-old-item", "Event", " ", "Event-item"},
      {"spring-old-item", "Event", "spring", "Event-old-item"},
      {"spring-old-item", "Event", "old", "Event-item"},
      {"item", "Event", "item", "Event-item"},
      {"old-item", " ", "old", "old-item"},
      {"old-item", "--", "old", "old-item"},
  };
  for (const auto& c : cases) {
    Beach beach;
    beach.m_Id = c.id;
    // It stands in no table, so the label is always counted on.
    EXPECT_EQ(VeskItemUtil::Duplicate(beach, c.group, c.replaced)->m_Id, c.copy + std::string(" 2"))
        << c.id << ", " << c.group << ", " << c.replaced;
  }
}

}  // namespace mirrowen
