/*
 * Plays animations on three tracks, blends them into one pose and draws the figure in it. Update
 * only moves the track times on; the pose is worked out from them whenever it is needed. Shapes
 * are built when a look is first drawn and kept until skins or colours change.
 */
#include "meta/characters/SkeletonAnimation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/ComponentType.h"
#include "engine/World.h"
#include "engine/draw/Painter.h"
#include "foundation/Log.h"

namespace mirrowen {

COMPONENT_TYPE(SkeletonAnimation, Component, (m_skins))

float SkeletonAnimation::TrackEntry::animationTime() const {
  // With a duration of 2.9, a track time of 7 gives 1.2 when looping and stays at 2.9 otherwise.
  return loop ? std::fmod(trackTime, animationEnd()) : std::min(trackTime, animationEnd());
}

SkeletonAnimation::TrackEntry& SkeletonAnimation::SetAnimation(int32_t track,
                                                               const SkeletonData::Animation& animation,
                                                               bool loop) {
  // The pose has to be taken before the track is replaced, since bones() reads the tracks. The
  // caller sets mixDuration on the returned entry; left at 0, there is no transition.
  if (track == 0) m_before = bones();
  return m_tracks[track] = {.animation = &animation, .loop = loop};
}

void SkeletonAnimation::ClearState() {
  for (TrackEntry& track : m_tracks) track = {};
}

void SkeletonAnimation::Update(float seconds) {
  for (TrackEntry& track : m_tracks) {
    if (track.animation) track.trackTime += seconds * track.timeScale;
  }
  // Finished extra tracks are emptied so that they stop adding to the pose. The first one is left
  // out: it holds its last pose and still supplies the look.
  for (int32_t track = 1; track < trackCount; ++track) {
    if (m_tracks[track].animation && m_tracks[track].isComplete()) SetEmptyAnimation(track);
  }
  updateLocal.raise();
}

void SkeletonAnimation::update() {
  // Time of calm frames is saved up and spent in the next one that isn't, so animations are not
  // slowed down.
  m_passed += float(world().time.delta);
  if (!world().time.isCalm()) Update(std::exchange(m_passed, 0.f));
}

void SkeletonAnimation::SetSkins(std::vector<std::string> skins) {
  m_skins = std::move(skins);
  // The kept shapes have the old skins built in.
  m_shapes.clear();
}

void SkeletonAnimation::SetColours(Shapes::Colours colours) {
  m_colours = std::move(colours);
  m_shapes.clear();
}

SkeletonData::Bones SkeletonAnimation::bones() const {
  SkeletonData::Bones bones;
  for (int32_t track = 0; track < trackCount; ++track) {
    const TrackEntry& entry = m_tracks[track];
    if (!entry.animation) continue;
    SkeletonData::Bones own = entry.animation->at(entry.animationTime());
    // At 0.1 of 0.4 seconds a rise going from 8 to 0 stands at 6. A mixDuration of 0 never gets to
    // the division.
    if (track == 0 && entry.trackTime < entry.mixDuration) {
      const float part = entry.trackTime / entry.mixDuration;
      own.rise = m_before.rise + (own.rise - m_before.rise) * part;
      own.height = m_before.height + (own.height - m_before.height) * part;
      own.turn = m_before.turn + (own.turn - m_before.turn) * part;
    }
    bones.rise += own.rise * entry.alpha;
    // Heights are factors with 1 as neutral, so they multiply where the others add: 1.2 at an
    // alpha of 0.5 counts as 1.1.
    bones.height *= 1 + (own.height - 1) * entry.alpha;
    bones.turn += own.turn * entry.alpha;
  }
  return bones;
}

const Shapes* SkeletonAnimation::shapesFor(const std::string& look) const {
  // The null entry stays when building fails, so the error is logged once for a look and not on
  // every frame.
  const auto [entry, isNew] = m_shapes.try_emplace(look);
  if (isNew) {
    try {
      entry->second = m_data->combine(m_skins, look, m_colours);
    } catch (const std::exception& error) {
      Log::Exception("A person of the town can't be drawn", error);
    }
  }
  return entry->second.get();
}

void SkeletonAnimation::draw(Painter& painter, bool mirrored, float rise, const std::string& look) const {
  const TrackEntry& main = m_tracks[0];
  const Shapes* shapes = shapesFor(!look.empty() || !main.animation ? look : main.animation->look);
  if (!shapes) return;
  const SkeletonData::Bones now = bones();
  const Affine outer = painter.placement();
  // The light comes from the same side whichever way somebody looks.
  painter.oval({-13.6f, -8.5f, 47, 20.6f}, Color{0.208f, 0.251f, 0.431f, 0.24f});
  // Set after the shadow, which therefore stays on the ground, neither leaning nor mirrored. Width
  // shrinks as height grows: a height of 1.25 makes it 0.8 as wide.
  painter.setPlacement(outer * Affine::move(0, -rise - now.rise) *
                           Affine::turn(now.turn * std::numbers::pi_v<float> / 180) *
                           Affine::scale((mirrored ? -1 : 1) / now.height, now.height),
                       painter.alpha());
  shapes->draw(painter);
  painter.setPlacement(outer, painter.alpha());
}

}  // namespace mirrowen
