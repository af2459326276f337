/*
 * Checks how a cutscene finds the config for a command of its template. A config has to share the
 * command's id and be of a kind that fits the command, and where ids repeat the last one counts.
 */
#include <gtest/gtest.h>

#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"

namespace mirrowen {

template <class T>
static Ref<T> command(int32_t id) {
  auto made = make<T>();
  made->m_commandId = id;
  return made;
}

template <class T>
static Ref<T> config(int32_t id) {
  auto made = make<T>();
  made->m_templateCommandId = id;
  return made;
}

TEST(CutsceneDefinition, GivesEveryCommandItsConfig) {
  const auto choreography = make<CutsceneTemplateDefinition>();
  const auto first = make<CutsceneTemplateStep>(), second = make<CutsceneTemplateStep>();
  const auto fadeIn = command<CutsceneTemplateCommandFadeIn>(1);
  const auto shake = command<CutsceneTemplateCommandCameraShake>(2);
  // Both moves carry id 3, so only their place in the steps tells them apart: the later one gets
  // the config and the hidden one null.
  const auto hidden = command<CutsceneTemplateCommandCameraMove>(3),
             move = command<CutsceneTemplateCommandCameraMove>(3);
  first->m_commands = {fadeIn, shake, nullptr, hidden};
  second->m_commands = {move};
  choreography->m_steps = {first, nullptr, second};

  CutsceneDefinition cutscene;
  // No template is set yet, so the lookup has to cope with an empty reference.
  EXPECT_EQ(cutscene.GetConfig(*fadeIn), nullptr);
  cutscene.m_template.setValue(choreography.get());
  const auto fade = config<CutsceneCommandConfigFadeOut>(1);
  const auto early = config<CutsceneCommandConfigCameraPosition>(3),
             late = config<CutsceneCommandConfigCameraPosition>(3);
  // The config with id 2 is a camera position, which does not fit a shake. For id 3 the chat
  // config comes last but does not fit a move, so late wins over early.
  cutscene.m_configs = {fade,
                        config<CutsceneCommandConfigCameraPosition>(2),
                        early,
                        nullptr,
                        late,
                        config<CutsceneCommandConfigChat>(3)};
  EXPECT_EQ(cutscene.GetConfig(*fadeIn), fade.get());
  EXPECT_EQ(cutscene.GetConfig(*shake), nullptr);
  EXPECT_EQ(cutscene.GetConfig(*hidden), nullptr);
  EXPECT_EQ(cutscene.GetConfig(*move), late.get());
  EXPECT_EQ(late->GetOrphanText(), "CameraPosition (3)");
}

}  // namespace mirrowen
