#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "meta/characters/SkeletonData.h"

namespace mirrowen {

// The figure of a person in the town: wears skins and moves. Animations run on tracks, all at once; the first
// track also says which look is worn. It moves while it is enabled.
class SkeletonAnimation final : public Component {
 public:
  static const ComponentType Type;

  struct TrackEntry {
    const SkeletonData::Animation* animation = nullptr;
    bool loop = false;
    float trackTime = 0, timeScale = 1;
    // It begins as the one before it was and goes over into its own within so many seconds.
    float mixDuration = 0;
    float alpha = 1;

    float animationEnd() const { return animation->duration; }
    float animationTime() const;
    bool isComplete() const { return !loop && trackTime >= animationEnd(); }
  };

  std::vector<std::string> m_skins;

  const SkeletonData& data() const { return *m_data; }
  TrackEntry& SetAnimation(int32_t track, const SkeletonData::Animation& animation, bool loop);
  void SetEmptyAnimation(int32_t track) { m_tracks[track] = {}; }
  // How far it is drawn before where it stands.
  float push() const { return m_tracks[0].animation ? m_tracks[0].animation->push : 0; }
  // Null while nothing runs there.
  TrackEntry* GetCurrent(int32_t track) { return m_tracks[track].animation ? &m_tracks[track] : nullptr; }
  // The next animation begins at once, whatever ran before.
  void ClearState();
  void Update(float seconds);
  // After each update: time to look where the animations are.
  Event<> updateLocal;

  void SetSkins(std::vector<std::string> skins);
  void SetColours(Shapes::Colours colours);

  // Around the painter's own zero point, which is between the feet. `look` goes before that of the animation.
  void draw(Painter& painter, bool mirrored, float rise, const std::string& look) const;

 protected:
  void update() override;

 private:
  static constexpr int32_t trackCount = 3;

  SkeletonData::Bones bones() const;
  const Shapes* shapesFor(const std::string& look) const;

  const Ref<const SkeletonData> m_data = SkeletonData::load();
  TrackEntry m_tracks[trackCount];
  SkeletonData::Bones m_before;
  Shapes::Colours m_colours;
  // By look.
  mutable std::map<std::string, Ref<Shapes>> m_shapes;
  float m_passed = 0;
};

}  // namespace mirrowen
