#pragma once
// What the chapters' and the endless mode's tracks of rewards share.
#include "engine/scene/Component.h"
#include "framework/core/events/NetworkEvent.h"

namespace engine {
class ScrollView;
}
class UIRewardView;

namespace RewardTrack {

// From filling a track to scrolling it; by then its rows are laid out.
inline constexpr float SettleTime = 0.1f;

// The rooms completed in that chapter, by the server's record.
int Progress(int chapterId);
// A room that the record lacks counts as claimed.
bool IsClaimed(int chapterId, int levelIdx);

// The request for one room's reward, or for all. Its answer runs `redraw`, and then shows the gains in the view.
NetworkEvent Claim(int chapterId, int levelIdx, bool all, engine::Callback<> redraw, engine::Ref<UIRewardView> view);

// Glides until that row, counted among the shown ones, is as near the middle as the list's ends allow.
void ScrollToRow(engine::Ref<engine::ScrollView> scroll, int row);

}  // namespace RewardTrack
