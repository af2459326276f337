#pragma once

#include "content/framework/CmsId.h"
#include "content/framework/VeskTableItem.h"

namespace mirrowen {

// An event family, such as the season pass: every event definition belongs to one, and running events and the
// results of past ones are found by it. The families that code has to know by name are listed here; a lookup
// by them still finds the row when content renames it.
class LiveOpEventId : public VeskTableItem {
 public:
  static const CmsId Arcade;
  static const CmsId CashDash;
  static const CmsId ChristmasDash;
  static const CmsId CustomerClash;
  static const CmsId DateDash;
  static const CmsId EndOfContent;
  static const CmsId EventShop;
  static const CmsId GenericCollection;
  static const CmsId GiftOp_2ndAnniversary;
  static const CmsId GoodCause;
  static const CmsId Halloween2023;
  static const CmsId MiniCookie;
  static const CmsId Pride;
  static const CmsId SaleOp_2ndAnniversaryBundle;
  static const CmsId SaleOp_AutumnOfferTrack;
  static const CmsId SaleOp_HalloweenTallowick;
  static const CmsId SaleOp_OfferTrack;
  static const CmsId SeasonPass;
  static const CmsId SeasonalEvent;
  static const CmsId Toyshop;
  static const CmsId Valentine2024;
  static const CmsId ValentineEvent;
  static const CmsId Winter2023;
  static const CmsId WinterEvent;
  MIRROWEN_RECORD(LiveOpEventId, VeskTableItem)
};

// A theme that several events can share.
class LiveOpThemeId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpThemeId, VeskTableItem)
};

// One feature of an event: a derived event replaces a feature of its base by repeating this id, and a saved
// feature finds itself again by it.
class LiveOpFeatureId : public VeskTableItem {
  MIRROWEN_RECORD(LiveOpFeatureId, VeskTableItem)
};

}  // namespace mirrowen
