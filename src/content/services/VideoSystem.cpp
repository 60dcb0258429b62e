/*
 * Keeps a pool of video players by film name, so that a film can be prepared ahead and start
 * without delay. New players, made from a prefab, and returned ones both go through
 * RecycleVideoPlayer, which parks them under a common root and prepares the film. GetVideoPlayer
 * hands out one that is ready and activates it; its user gives it back through RecycleVideoPlayer.
 */
#include "content/services/VideoSystem.h"

#include "content/services/VideoPlayerExtend.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/resources/Resources.h"

using namespace engine;

namespace Morrowgate::Tools::VideoManager {

// The root goes with its scene, and its players with it.
Transform& VideoSystem::PoolRoot() {
  if (!Root_Pool) Root_Pool = SceneObject::Create("VideoPool");
  return Root_Pool->GetTransform();
}

void VideoSystem::InitPrefab() {
  PoolRoot();
  template_ = GameHelper::LoadResource<SceneObject>(ResourceType::VideoPrefab, "P_VideoPlayer");
  if (!template_) Log::Error("错误！加载视频预制体错误");
}

void VideoSystem::PreloadVideoPlayer(const std::string& pMvName) {
  // A prefab that failed to load leaves the template empty, so the next preload tries again.
  if (!template_) InitPrefab();
  if (template_) RecycleVideoPlayer(pMvName, Instantiate(template_)->GetComponent<VideoPlayerExtend>());
}

void VideoSystem::PreloadVideoPlayer(const std::vector<std::string>& pMvNames) {
  for (const std::string& name : pMvNames) PreloadVideoPlayer(name);
}

// Players still preparing, or failed, are passed over but stay pooled. One that is handed out
// leaves the pool, so no second caller gets it.
Ref<VideoPlayerExtend> VideoSystem::GetVideoPlayer(const std::string& pMvName) {
  for (const Ref<VideoPlayerExtend>& player : MapVideoPlayerPool.ValueOr(pMvName)) {
    if (!player || player->VideoPlayerState != VideoPlayerState::prepared) continue;
    std::erase(MapVideoPlayerPool.At(pMvName), player);
    player->Owner().SetActive(true);
    return player;
  }
  Log::Warning("【VideoSystem Error】:  None VideoPlayer: " + pMvName + " has been Preload");
  return nullptr;
}

void VideoSystem::RecycleVideoPlayer(const std::string& pMvName, Ref<VideoPlayerExtend> vp) {
  // Deactivating comes before the preload, because being disabled resets the player. The other way
  // round, it would undo the preparation, and a player still marked prepared would refuse the new
  // film.
  vp->Owner().SetActive(false);
  vp->GetTransform().SetParent(PoolRoot());
  vp->PreloadVideoPlayer(pMvName);
  std::vector<Ref<VideoPlayerExtend>>& pooled = MapVideoPlayerPool[pMvName];
  // Players destroyed along with their scene leave empty references, which are dropped here.
  std::erase_if(pooled, std::logical_not());
  pooled.push_back(vp);
}

void VideoSystem::CleanUpPool() {
  // The map is emptied at once and the loop runs over its old contents. The players are reset but
  // not destroyed, so their objects stay under the root.
  for (const auto& [name, players] : std::exchange(MapVideoPlayerPool, {})) {
    for (const Ref<VideoPlayerExtend>& player : players) {
      if (player) player->ResetVideoPlayer();
    }
  }
}

DESCRIBE(VideoSystem) {
  using S = VideoSystem;
  type.State<&S::Root_Pool, &S::MapVideoPlayerPool>()
      .Methods<&S::InitPrefab, &S::GetVideoPlayer, &S::RecycleVideoPlayer, &S::CleanUpPool>()
      .Method<Overload<void(const std::string&)>(&S::PreloadVideoPlayer)>("PreloadVideoPlayer")
      .Method<Overload<void(const std::vector<std::string>&)>(&S::PreloadVideoPlayer)>("PreloadVideoPlayer");
}

}  // namespace Morrowgate::Tools::VideoManager
