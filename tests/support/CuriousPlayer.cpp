/*
 * Walks through the game by chance, one touch at a time. In each round play() asks place() what
 * lies on top, counts the visit under that name and lets step() choose one action: back, a pause,
 * typing, a button or a drag. Buttons are counted under their screen and path, so the walk drifts
 * towards what it has pressed least. Each choice draws from m_random, so one more draw, or another
 * order of draws, changes the whole way of a seed.
 */
#include "support/CuriousPlayer.h"

#include <gtest/gtest.h>

#include "board/grid/GameGrid.h"
#include "board/grid/GridLayoutController.h"
#include "board/grid/IGridHandler.h"
#include "board/managers/BoardManager.h"
#include "board/managers/IBoardManager.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "foundation/Injection.h"
#include "meta/hud/MetaHudController.h"
#include "ui/popups/MoravelUIPopupController.h"

namespace mirrowen {

void CuriousPlayer::play(int steps) {
  constexpr int patience = 400;
  // away counts the steps since the town or a board was last on top. Once it has been home, the
  // 400th step in a row elsewhere fails, and so does a screen that goes on loading.
  for (int i = 0, away = 0; i < steps && !testing::Test::HasFailure(); ++i, ++away) {
    const std::string where = place();
    const int visit = ++m_visits[where];
    if (!pictures.empty() && (visit == 1 || visit == 10 || visit == 40 || visit == 160))
      m_app.picture().savePng(pictures + "/" + where + " " + std::to_string(visit) + ".png");
    if (where == "town" || where.starts_with("board")) away = 0;
    ASSERT_LT(away, patience) << "There is no way back from " << where;
    step();
  }
}

static const IGridHandler* openBoard() {
  // A board that is still loading counts as none, so nobody asks for its grid too early.
  const auto* handler = Injection::Get<IGridHandler>();
  return handler && handler->isReady() ? handler : nullptr;
}

std::string CuriousPlayer::place() {
  const auto* popups = Injection::Get<MoravelUIPopupController>();
  const Ref<PopupInstance> popup = popups ? popups->GetTopActivePopup() : nullptr;
  // Popups come before the board, since they lie over it. One without an instance is still loading
  // and has no name yet.
  if (popup) return popup->instance() ? popup->instance()->object().name : "";
  if (const IGridHandler* board = openBoard()) return "board " + board->boardManager()->trackingId();
  return Injection::Get<MetaHudController>() ? "town" : "";
}

void CuriousPlayer::step() {
  // One draw decides. At 0.3 it drags on a board but presses a button in town; at 0.1 it types if
  // a field is in reach, and otherwise drags.
  const float mood = m_random.unit();
  if (mood < 0.03f) {
    m_app.stage().back.raise();
  } else if (mood < 0.05f) {
    m_finger.wait(m_random.between(60, 600));
  } else if (auto* field = m_app.world().root().findBelow<InputField>();
             field && mood < 0.15f && m_finger.canReach(field->object())) {
    m_finger.tap(field->object());
    field->type("Mo");
  } else if (mood < (openBoard() ? 0.5f : 0.15f) || !pressLeastKnown()) {
    drag();
  }
  m_finger.wait(m_random.between(5, 60));
  m_app.stage().isClosing = false;  // it changes its mind
}

// Where it stands on its screen. Rows of a list are all the same.
static std::string nameOf(const SceneObject& button) {
  std::string name = button.name;
  // Ends below the root, whose name would be the same for all, and skips plain "object" levels.
  for (const SceneObject* above = button.parent(); above && above->parent(); above = above->parent()) {
    if (above->name != "object") name = above->name + "/" + name;
  }
  return name;
}

bool CuriousPlayer::pressLeastKnown() {
  const std::string where = place();
  const SceneObject* least = nullptr;
  std::string leastName;
  float fewest = 0;
  for (const Button* button : m_app.world().root().findAllBelow<Button>()) {
    if (!button->interactable() || !m_finger.canReach(button->object())) continue;
    const std::string name = where + ": " + nameOf(button->object());
    const auto known = m_presses.find(name);
    // The random part settles ties: 1 press and 0.9 make 1.9, which still goes before 2 presses
    // and 0.1.
    const float count = float(known == m_presses.end() ? 0 : known->second) + m_random.unit();
    if (least && count >= fewest) continue;
    least = &button->object();
    leastName = name;
    fewest = count;
  }
  if (!least) return false;
  ++m_presses[leastName];
  m_finger.tap(*least);
  return true;
}

// Or a tap, where it begins and ends at the same place. On a board, from one cell to another.
void CuriousPlayer::drag() {
  const auto anywhere = [this]() -> Vector2 {
    if (const IGridHandler* board = openBoard(); board && m_random.unit() < 0.9f) {
      const Vector2Int size = board->grid()->size;
      return board->gridLayout()->GridToScreen(
          {float(m_random.between(0, size.x)), float(m_random.between(0, size.y))});
    }
    const Vector2 size = m_app.stage().size();
    return {m_random.unit() * size.x, m_random.unit() * size.y};
  };
  const Vector2 from = anywhere();
  m_finger.drag(from, m_random.unit() < 0.4f ? from : anywhere());
}

}  // namespace mirrowen
