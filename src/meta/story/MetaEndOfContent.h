#pragma once

#include <string>

namespace mirrowen {

class ILiveOpEvent;

// The event for those who have seen all of the story; null while there is none.
ILiveOpEvent* EndOfContentLiveOpEvent();

// What they can do next.
class MetaEndOfContent {
 public:
  // The event's popup, or else a word about when there will be one.
  static void ShowAppropriatePopup();
  // For testers: how often coins were exchanged for stars, and what the next time costs.
  static std::string Debug_GetDonationInfo();
};

}  // namespace mirrowen
