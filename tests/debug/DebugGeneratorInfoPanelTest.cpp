/*
 * Puts a generator on an open board, selects it in the info panel and edits what it holds through
 * the fields of the debug panel, as a tester would. An edit takes the steps of typing, which are
 * selection, text and submission, with frames between them in which the panel catches up.
 */
#include "board/entities/GameComponents.h"
#include "board/hud/CoreInfoPanel.h"
#include "content/data/gameplay/BoardItemDefinitions.h"
#include "content/data/gameplay/GameplayDatabase.h"
#include "debug/DebugGeneratorInfoPanel.h"
#include "engine/canvas/InputField.h"
#include "engine/canvas/Label.h"
#include "support/OpenBoard.h"

using namespace mirrowen;

using DebugGeneratorInfoPanelTest = OpenBoard;

TEST_F(DebugGeneratorInfoPanelTest, TestersChangeWhatAGeneratorHoldsAndHowLongItRests) {
  GameEntity& basket = contexts().game().CreateEntity(CMS::gameplay()->m_gameEntities->GetById("basket"));
  basket.set<GridPositionComponent>(handler()->gridGraph()->emptyNodes().nodes().front()->position);
  frame(30);
  screen->object().findBelow<CoreInfoPanel>()->SetItem(basket);
  DebugGeneratorInfoPanel::Toggle();
  frame(2);
  const auto& panel = *world->root().findBelow<DebugGeneratorInfoPanel>();
  const int32_t capacity = std::stoi(panel.m_inventoryMax->m_text);
  EXPECT_EQ(panel.m_invInputField->m_text, "0");
  const auto write = [this](InputField& field, const std::string& text) {
    field.selected.raise();
    field.setText(text);
    frame(2);
    field.submitted.raise(text);
    frame(2);
  };
  write(*panel.m_invInputField, "2");
  EXPECT_EQ(basket.get<GeneratorInventoryComponent>().items, 2);
  // Text that is no number is refused, and the field goes back to the 2 held before.
  write(*panel.m_invInputField, "many");
  EXPECT_EQ(panel.m_invInputField->m_text, "2");
  write(*panel.m_invInputField, "0");
  write(*panel.m_invCdnField, "1:30");
  // Frames have run since 1:30 was submitted, so less than 90 seconds are left, shown as 89.
  EXPECT_EQ(panel.m_invCdnField->m_text, "01:29");
  // 91 seconds outlast the rest, so the generator fills up without another edit.
  pass(TimeSpan::fromSeconds(91));
  frame(2);
  EXPECT_EQ(panel.m_invInputField->m_text, std::to_string(capacity));
  DebugGeneratorInfoPanel::Toggle();
  frame(2);
  EXPECT_FALSE(world->root().findBelow<DebugGeneratorInfoPanel>());
}
