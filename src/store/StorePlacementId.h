/*
 * Names the placement ids that code passes to the store as plain text, for instance through
 * IBank::ShowBank or InvokeTriggerPlacement. The compiler can't check them against content: an id
 * without a row is simply not found, and Bank then reports nothing on offer.
 */
#pragma once

namespace mirrowen {

// The placements that code may ask for, by the ids of their rows. Content has many more.
struct StorePlacementId {
  static constexpr const char* Bank_PopupInitialiseTrigger = "Bank-PopupInitialiseTrigger";
  // Bank searches this one, with all that is nested in it, for products not yet seen.
  static constexpr const char* Bank_PopupPlacement = "Bank-PopupPlacement";
  // The space belongs to the id, here and in the next one; only the constant's name has an
  // underscore there.
  static constexpr const char* Bank_Section_DailyBundles = "Bank-Section-Daily Bundles";
  static constexpr const char* Bank_Section_DailySupplies = "Bank-Section-Daily Supplies";
  static constexpr const char* Bank_Section_Gems = "Bank-Section-Gems";
  static constexpr const char* Bank_Section_Offers = "Bank-Section-Offers";
  static constexpr const char* Bank_Section_TimedCustomer = "Bank-Section-TimedCustomer";
  static constexpr const char* Bank_Section_TipJar = "Bank-Section-TipJar";
  static constexpr const char* Bank_Section_Town = "Bank-Section-Town";
  static constexpr const char* CollectionStorePopup_AdsPlacement = "CollectionStorePopup-AdsPlacement";
  static constexpr const char* CollectionStorePopup_CollectionBankSection =
      "CollectionStorePopup-CollectionBankSection";
  static constexpr const char* CollectionStorePopup_CollectionTutorialBankSection =
      "CollectionStorePopup-CollectionTutorialBankSection";
  static constexpr const char* CollectionStorePopup_PopupPlacement = "CollectionStorePopup-PopupPlacement";
  static constexpr const char* GreatDeals_PopupPlacement = "GreatDeals-PopupPlacement";
  // Hyphens fall differently here than in "GreatDeals-PopupPlacement", so ids can't be put
  // together from a common prefix.
  static constexpr const char* GreatDeals_Popup_OfferSection = "GreatDeals-Popup-OfferSection";
  static constexpr const char* Meta_EntryPointRight = "Meta-EntryPointRight";
  static constexpr const char* Popup_Energy_CloseTrigger = "Popup-Energy-CloseTrigger";
  static constexpr const char* Popup_TipJar_CloseTrigger = "Popup-TipJar-CloseTrigger";
  static constexpr const char* Trigger_Welcome_Morning = "Trigger-Welcome-Morning";
};

}  // namespace mirrowen
