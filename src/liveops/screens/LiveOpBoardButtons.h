#pragma once

#include "liveops/screens/LiveOpView.h"
#include "ui/localisation/EngineLocTextReference.h"

namespace mirrowen {

// On the board of an event: to what the store has for it. Gone while that is nothing.
class LiveOpBoardBankButton final : public LiveOpView {
 public:
  static const ComponentType Type;
  void OnClicked();

 protected:
  void Refresh() override;
};

// On the text of a button that leads to an event's board: who is there already reads something else, and so
// does whoever has a prize to take there.
class LiveOpWayToBoardText final : public LiveOpView {
 public:
  static const ComponentType Type;
  EngineLocTextReference m_there, m_toPrize;

 protected:
  void Refresh() override;

 private:
  EngineLocTextReference m_elsewhere;
};

// The popup that tells how an event is played; empty where it has nothing to say.
Guid InfoPopupOf(const ILiveOpEvent& event);
void ShowInfoPopup(const ILiveOpEvent& event);

// How an event is played; on its board and in its popups. Gone where it has nothing to say.
class LiveOpBoardTriggerInfoPopupButton final : public LiveOpView {
 public:
  static const ComponentType Type;
  void OnButtonClicked();

 protected:
  void Refresh() override;
};

}  // namespace mirrowen
