/*
 * Matches the commands of a cutscene's choreography with the configs that say what they act on,
 * and gives the cutscene records their field and union numbers. The template holds steps with
 * commands, while each CutsceneDefinition holds its own configs, so cutscenes can share one
 * template. The two sides meet in the command id and in configRules, which names the class of
 * config for a command. GetConfig needs both to agree, and asks the command for that class through
 * GetConfigClass.
 */
#include "content/data/cutscenes/CutsceneContent.h"

#include "content/data/cutscenes/CutsceneStageCommands.h"
#include "content/data/cutscenes/CutsceneWorldCommands.h"
#include "content/data/map/MapObjectDefinitions.h"
#include "content/framework/Fields.h"

namespace mirrowen {

// Numbers neither follow the order of the lists nor run without gaps: CutsceneTemplateStep starts
// with 3 and then 0, and the command union goes from 5 to 7. Within one list each stands once, and
// a new entry needs one that is not taken.
MIRROWEN_FIELDS(PlayableAnimationDefinition)

MIRROWEN_FIELDS(TimelineAnimationDefinition, FIELD(1, m_timelineObject))

MIRROWEN_FIELDS(CutsceneTemplateCommand, FIELD(0, m_commandId))

MIRROWEN_FIELDS(CutsceneCommandConfig, FIELD(0, m_templateCommandId))

MIRROWEN_FIELDS(CutsceneTemplateStep,
                FIELD(3, m_label),
                FIELD(0, m_time),
                FIELD(4, m_interuptSkip),
                FIELD(1, m_commands).of(CutsceneTemplateCommandInheritance))

MIRROWEN_FIELDS(CutsceneTemplateDefinition, FIELD(1, m_steps), FIELD(2, m_nextCommandId))

MIRROWEN_FIELDS(CutsceneDefinition,
                FIELD(1, m_template),
                FIELD(2, m_configs).of(CutsceneCommandConfigInheritance),
                FIELD(4, m_bubblePosition))

MIRROWEN_UNION(PlayableAnimationDefinitionInheritance,
               {&PlayableAnimationDefinition::Record, 0},
               {&CutsceneDefinition::Record, 1},
               {&TimelineAnimationDefinition::Record, 2})

MIRROWEN_UNION(CutsceneTemplateCommandInheritance,
               {&CutsceneTemplateCommand::Record, 0},
               {&CutsceneTemplateCommandFadeOut::Record, 1},
               {&CutsceneTemplateCommandFadeIn::Record, 2},
               {&CutsceneTemplateCommandCameraMove::Record, 3},
               {&CutsceneTemplateCommandCharacterPosition::Record, 4},
               {&CutsceneTemplateCommandCharacterPose::Record, 5},
               {&CutsceneTemplateCommandChat::Record, 7},
               {&CutsceneTemplateCommandUITemplate::Record, 8},
               {&CutsceneTemplateCommandUpgrade::Record, 9},
               {&CutsceneTemplateCommandSetUpgradeVisible::Record, 10},
               {&CutsceneTemplateCommandFadeClearTitle::Record, 11},
               {&CutsceneTemplateCommandWaitForLoad::Record, 12},
               {&CutsceneTemplateCommandSetCustomersVisible::Record, 13},
               {&CutsceneTemplateCommandAreaUnlock::Record, 14},
               {&CutsceneTemplateCommandPlaySound::Record, 15},
               {&CutsceneTemplateCommandVideo::Record, 16},
               {&CutsceneTemplateCommandCameraShake::Record, 17},
               {&CutsceneTemplateCommandIgnoreUpgrade::Record, 18},
               {&CutsceneTemplateCommandHapticFeedback::Record, 19},
               {&CutsceneTemplateCommandChangeUpgradeVariant::Record, 20},
               {&CutsceneTemplateCommandShopItemUpgradeVariant::Record, 21},
               {&CutsceneTemplateCommandPlayTimeline::Record, 22},
               {&CutsceneTemplateCommandEnableSceneObject::Record, 23})

MIRROWEN_UNION(CutsceneCommandConfigInheritance,
               {&CutsceneCommandConfig::Record, 0},
               {&CutsceneCommandConfigFadeOut::Record, 1},
               {&CutsceneCommandConfigCameraPosition::Record, 2},
               {&CutsceneCommandConfigPositionList::Record, 3},
               {&CutsceneCommandConfigPoseList::Record, 4},
               {&CutsceneCommandConfigChat::Record, 5},
               {&CutsceneCommandConfigUITemplateOverride::Record, 6},
               {&CutsceneCommandConfigUpgrade::Record, 7},
               {&CutsceneCommandConfigAreaUnlock::Record, 8},
               {&CutsceneCommandConfigIgnoreUpgrade::Record, 9},
               {&CutsceneCommandConfigHapticFeedback::Record, 10},
               {&CutsceneCommandChangeUpgradeVariant::Record, 11},
               {&CutsceneCommandConfigPlayTimeline::Record, 12},
               {&CutsceneCommandConfigEnableSceneObject::Record, 13},
               {&CutsceneCommandConfigShopItemUpgradeVariant::Record, 14})

// Which config goes with which command.
struct ConfigRule {
  const RecordType* command;
  const RecordType* config;
  // False where the command can do its work without a config, as a fade can.
  bool isRequired;
};
// Commands that take no config, such as CutsceneTemplateCommandWaitForLoad, have no row. Both
// fades share one class of config. The table holds only addresses of records, so it can be
// constexpr and does not depend on the records being set up first.
constexpr ConfigRule configRules[] = {
    {&CutsceneTemplateCommandFadeOut::Record, &CutsceneCommandConfigFadeOut::Record, false},
    {&CutsceneTemplateCommandFadeIn::Record, &CutsceneCommandConfigFadeOut::Record, false},
    {&CutsceneTemplateCommandCameraMove::Record, &CutsceneCommandConfigCameraPosition::Record, true},
    {&CutsceneTemplateCommandCharacterPosition::Record, &CutsceneCommandConfigPositionList::Record, true},
    {&CutsceneTemplateCommandCharacterPose::Record, &CutsceneCommandConfigPoseList::Record, true},
    {&CutsceneTemplateCommandChat::Record, &CutsceneCommandConfigChat::Record, true},
    {&CutsceneTemplateCommandUITemplate::Record, &CutsceneCommandConfigUITemplateOverride::Record, false},
    {&CutsceneTemplateCommandUpgrade::Record, &CutsceneCommandConfigUpgrade::Record, true},
    {&CutsceneTemplateCommandAreaUnlock::Record, &CutsceneCommandConfigAreaUnlock::Record, true},
    {&CutsceneTemplateCommandIgnoreUpgrade::Record, &CutsceneCommandConfigIgnoreUpgrade::Record, true},
    {&CutsceneTemplateCommandHapticFeedback::Record, &CutsceneCommandConfigHapticFeedback::Record, true},
    {&CutsceneTemplateCommandChangeUpgradeVariant::Record,
     &CutsceneCommandChangeUpgradeVariant::Record,
     true},
    {&CutsceneTemplateCommandShopItemUpgradeVariant::Record,
     &CutsceneCommandConfigShopItemUpgradeVariant::Record,
     true},
    {&CutsceneTemplateCommandPlayTimeline::Record, &CutsceneCommandConfigPlayTimeline::Record, true},
    {&CutsceneTemplateCommandEnableSceneObject::Record,
     &CutsceneCommandConfigEnableSceneObject::Record,
     true},
};

// Compares record addresses, so a rule holds for exactly that class and is not passed on to
// classes derived from it. A new command that takes a config needs a row here, or it counts as one
// without.
static const ConfigRule* ruleFor(const RecordType& command) {
  for (const ConfigRule& rule : configRules) {
    if (rule.command == &command) return &rule;
  }
  return nullptr;
}

const RecordType* CutsceneTemplateCommand::GetConfigClass() const {
  const ConfigRule* rule = ruleFor(recordType());
  return rule ? rule->config : nullptr;
}

// A command without a rule needs no config, so null from GetConfigClass goes with false here.
bool CutsceneTemplateCommand::IsConfigRequired() const {
  const ConfigRule* rule = ruleFor(recordType());
  return rule && rule->isRequired;
}

std::string CutsceneCommandConfig::GetOrphanText() const {
  const std::string_view prefix = "CutsceneCommandConfig";
  // Cuts the length of the prefix, 21 characters, without comparing them. A record named
  // "CutsceneCommandConfigChat" with id 7 gives "Chat (7)", and
  // "CutsceneCommandChangeUpgradeVariant" gives "UpgradeVariant (7)". A name shorter than the
  // prefix would make substr throw.
  return std::string(recordType().name.substr(prefix.size())) + " (" + std::to_string(m_templateCommandId) +
         ")";
}

// Works by identity: `command` must be the very object in this cutscene's template. A copy, or a
// command of another template with the same id, gets null. The result stays owned by m_configs.
CutsceneCommandConfig* CutsceneDefinition::GetConfig(const CutsceneTemplateCommand& command) const {
  const CutsceneTemplateDefinition* choreography = m_template.value();
  if (!choreography) return nullptr;
  const CutsceneTemplateCommand* owner = nullptr;
  // Finds which command owns the id. The walk covers all steps and does not stop at a match, since
  // a later command takes the id over. With id 4 in the first and the third step, the third step's
  // command becomes the owner.
  for (const Ref<CutsceneTemplateStep>& step : choreography->m_steps) {
    if (!step) continue;
    for (const Ref<CutsceneTemplateCommand>& other : step->m_commands) {
      if (other && other->m_commandId == command.m_commandId) owner = other.get();
    }
  }
  // In that example the first step's command ends here with null, so one config does not drive two
  // commands.
  if (owner != &command) return nullptr;
  CutsceneCommandConfig* found = nullptr;
  for (const Ref<CutsceneCommandConfig>& config : m_configs) {
    const bool isFor = config && config->m_templateCommandId == command.m_commandId;
    // The id alone is not enough: a config of another class under the same id is passed over. For
    // a command that takes no config GetConfigClass is null, which equals no record's address, so
    // nothing is found.
    if (isFor && &config->recordType() == command.GetConfigClass()) found = config.get();
  }
  return found;
}

}  // namespace mirrowen
