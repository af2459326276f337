#pragma once

#include <string_view>

#include "content/framework/LocString.h"
#include "content/framework/VeskAssetReferenceWrapper.h"
#include "engine/Math.h"

namespace mirrowen {

class RecolorConfig;

enum class ChatEmotion : int32_t {
  Invalid = 0,
  Amazed = 1,
  Angry = 2,
  Blushing = 3,
  Concerned = 4,
  Confused = 5,
  Determined = 6,
  Disgusted = 7,
  Embarrassed = 8,
  Frown = 9,
  Guilty = 10,
  Happy = 11,
  Horrified = 12,
  Idea = 13,
  Love_Heart_Eyes = 14,
  Neutral = 15,
  Question = 16,
  Rolling_Eyes = 17,
  Sad = 18,
  Scared = 19,
  Seductive = 20,
  Smile = 21,
  Unused_1 = 22,
  Smug = 23,
  Sneezing = 24,
  Suspicious = 25,
  Surprised = 26,
  Sympathetic = 27,
  Upset = 28,
  Worried = 29,
  Wink = 30,
};

// A still picture of a character's head in a chat, for one emotion.
class CharacterTempChatHead : public VeskItem {
 public:
  ChatEmotion m_emotion = ChatEmotion::Invalid;
  Ref<VeskAssetReferenceWrapper> m_normal;
  Ref<VeskAssetReferenceWrapper> m_camera;  // nothing reads it
  MIRROWEN_RECORD(CharacterTempChatHead, VeskItem)
};

// How a character looks in chats.
class CharacterPortraitDefinition : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;      // the animated portrait
  Ref<VeskAssetReferenceWrapper> m_tempChatHead;  // for emotions without a picture of their own
  Color m_portraitBackgroundColor;
  std::vector<Ref<CharacterTempChatHead>> m_tempChatHeadList;

  // The head for an emotion, by its name in ChatEmotion, or null.
  CharacterTempChatHead* GetTempChatHead(std::string_view emotion) const;
  MIRROWEN_RECORD(CharacterPortraitDefinition, VeskItem)
};

// How a character looks on the map.
class ChacterBodyDefinition : public VeskItem {
 public:
  Ref<VeskAssetReferenceWrapper> m_template;
  std::vector<std::string> m_poseSearches;  // nothing reads it
  MIRROWEN_RECORD(ChacterBodyDefinition, VeskItem)
};

enum class CharacterPresenceCondition : int32_t {
  AlwaysShow = 0,
  ShowForDailyQuest = 1,
  ShowForFeedTheDog = 2,
};

// Someone of the story, who lives on the map and talks in chats, or a customer who comes by.
class CharacterDefinition : public VeskTableItem {
 public:
  Ref<ChacterBodyDefinition> m_body;
  Ref<CharacterPortraitDefinition> m_portrait;
  LocString m_displayName;
  Color m_color;  // nothing reads it
  CharacterPresenceCondition m_presenceCondition = CharacterPresenceCondition::AlwaysShow;
  Vector3 m_bubbleOffset;  // from the character, where the body has no place for its speech bubble
  VeskItemReference<RecolorConfig> m_recolorConfig;
  MIRROWEN_RECORD(CharacterDefinition, VeskTableItem)
};

enum class CharacterFacing : int32_t {
  Left = 0,
  Right = 1,
};

// The name of one of the poses that a character's body can take.
class CharacterIdlePose : public VeskItem {
 public:
  std::string m_pose;
  MIRROWEN_RECORD(CharacterIdlePose, VeskItem)
};

// Content that puts a character on the map in a pose.
class ICharacterPoseSource {
 public:
  virtual CharacterDefinition* GetCharacterDefinition() const = 0;

 protected:
  ~ICharacterPoseSource() = default;
};

}  // namespace mirrowen
