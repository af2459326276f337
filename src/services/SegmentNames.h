/*
 * Holds the backend's segment names as text constants, shared by the files that include it without
 * a definition in each. The values are what has to match the backend, letter for letter, including
 * spaces and capitals; the constants' own names are free to change. They are plain character
 * pointers, so compare them as strings and not by address.
 */
#pragma once

namespace mirrowen {

// What the backend calls its segments of players, for whoever looks for one in SegmentationModel::segments.
namespace SegmentNames {
inline constexpr const char* AtEndOfLevelContent = "At End of Level Content";
inline constexpr const char* AtEndOfStoryContent = "At End of Story Content";
inline constexpr const char* ChainingNotMastered = "Chaining Not Mastered";
inline constexpr const char* DislikesStory = "Dislikes Story";
inline constexpr const char* LikesDecorating = "Likes Decorating";
inline constexpr const char* LikesStory = "Likes Story";
inline constexpr const char* LikesVanityItems = "Likes Vanity Items";
inline constexpr const char* MightFindGameTooEasy = "Might Find Game Too Easy";
inline constexpr const char* MightFindGameTooHard = "Might Find Game Too Hard";
inline constexpr const char* Payers = "Payers";
// "On" has a capital here, while "of" in the first two names has none: copy the spelling, don't
// derive it.
inline constexpr const char* StuckOnHardLevel = "Stuck On Hard Level";
inline constexpr const char* TutorialCompletedQuickly = "Tutorial Completed Quickly";
inline constexpr const char* TutorialCompletedSlowly = "Tutorial Completed Slowly";
inline constexpr const char* Week1ActivePlayers = "Week 1 Active Players";
inline constexpr const char* Week2ActivePlayers = "Week 2 Active Players";
inline constexpr const char* Week3ActivePlayers = "Week 3 Active Players";
}  // namespace SegmentNames

}  // namespace mirrowen
