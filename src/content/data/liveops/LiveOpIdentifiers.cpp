/*
 * Defines the ids by which code refers to particular event families, and registers the three id
 * tables, which add no fields to what VeskTableItem has. Each constant is parsed from a text with
 * a name, a bar and a unique id.
 */
#include "content/data/liveops/LiveOpIdentifiers.h"

#include "content/framework/Fields.h"

namespace mirrowen {

// These are globals set up at program start. The initializer of a global in another source file
// can't rely on them being ready, since C++ leaves the order between source files open.
const CmsId LiveOpEventId::Arcade = CmsId::parse("Arcade|b711649c-d028-4696-917c-2975f9bcaf75");
const CmsId LiveOpEventId::CashDash = CmsId::parse("CashDash|7867837d-cb2e-45da-9fdd-5c82321c7370");
const CmsId LiveOpEventId::ChristmasDash = CmsId::parse("ChristmasDash|a20706ca-3c46-42ff-b2ee-69ea98008ed4");
const CmsId LiveOpEventId::CustomerClash = CmsId::parse("CustomerClash|f8fab1b2-62a3-4d53-8de4-07e2282e959a");
const CmsId LiveOpEventId::DateDash = CmsId::parse("DateDash|51eedeed-f7f3-4fd5-bed0-158c70ab4333");
const CmsId LiveOpEventId::EndOfContent = CmsId::parse("EndOfContent|caadca11-57fa-4abc-a49d-9e63045c0904");
const CmsId LiveOpEventId::EventShop = CmsId::parse("EventShop|9e91b3c7-cc3d-41b8-b5ae-8a05d1c90e2f");
const CmsId LiveOpEventId::GenericCollection =
    CmsId::parse("GenericCollection|c634e2d1-f637-44ac-9989-02c2e7b3da82");
// The content name has a dash where the constant has an underscore, because a dash can't be part
// of a C++ name. The text has to keep the dash.
const CmsId LiveOpEventId::GiftOp_2ndAnniversary =
    CmsId::parse("GiftOp-2ndAnniversary|1b068b0a-a614-4316-8232-ace9616e4d4e");
const CmsId LiveOpEventId::GoodCause = CmsId::parse("GoodCause|e7c3ce3c-f1e3-4d0b-baef-63f9e4e6158d");
const CmsId LiveOpEventId::Halloween2023 = CmsId::parse("Halloween2023|480a4bfc-c40b-4541-8042-524eb5e53bd4");
const CmsId LiveOpEventId::MiniCookie = CmsId::parse("MiniCookie|be726990-ef7c-47b1-b5ac-93529e1027ac");
const CmsId LiveOpEventId::Pride = CmsId::parse("Pride|01b2190c-c8f3-4da9-8e3a-253b7f2a03ec");
const CmsId LiveOpEventId::SaleOp_2ndAnniversaryBundle =
    CmsId::parse("SaleOp-2ndAnniversaryBundle|9a7afbdd-a44a-402c-8040-dd6823a45c92");
const CmsId LiveOpEventId::SaleOp_AutumnOfferTrack =
    CmsId::parse("SaleOp-AutumnOfferTrack|82b2381a-8809-4f6a-86fa-09f26b5a76c0");
const CmsId LiveOpEventId::SaleOp_HalloweenTallowick =
    CmsId::parse("SaleOp-HalloweenTallowick|a5fe422c-3f49-4a96-aa2e-b07a47626d0e");
const CmsId LiveOpEventId::SaleOp_OfferTrack =
    CmsId::parse("SaleOp-OfferTrack|e883aaec-59c0-4752-b52e-ba0755c728bf");
const CmsId LiveOpEventId::SeasonPass = CmsId::parse("SeasonPass|93952464-9d96-4911-a90f-574901a134af");
const CmsId LiveOpEventId::SeasonalEvent = CmsId::parse("SeasonalEvent|2058ba63-d0dd-43d6-94c6-294535bb70c9");
const CmsId LiveOpEventId::Toyshop = CmsId::parse("Toyshop|719076c0-1431-4315-92fa-7f6b6e513490");
// Not the same family as ValentineEvent below: the unique ids differ, so a lookup by one doesn't
// find the other. The same goes for Winter2023 and WinterEvent.
const CmsId LiveOpEventId::Valentine2024 = CmsId::parse("Valentine2024|8968e7d6-d0d6-4081-b453-97293a6fb54c");
const CmsId LiveOpEventId::ValentineEvent =
    CmsId::parse("ValentineEvent|f941f985-df36-4110-8a48-15bf707a765a");
const CmsId LiveOpEventId::Winter2023 = CmsId::parse("Winter2023|e9619daf-e867-4400-895b-4d66fae502d0");
const CmsId LiveOpEventId::WinterEvent = CmsId::parse("WinterEvent|238bab69-9ea4-4126-9a2b-fb26994b2cd7");

// Three classes without fields still keep the ids apart, as a reference typed for a feature id is
// a different type from one for a theme.
MIRROWEN_FIELDS(LiveOpEventId)
MIRROWEN_FIELDS(LiveOpThemeId)
MIRROWEN_FIELDS(LiveOpFeatureId)

}  // namespace mirrowen
