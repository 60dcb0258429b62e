#pragma once
#include "engine/base/Dictionary.h"
#include "framework/core/MonoSingleton.h"

namespace Morrowgate::Tools::VideoManager {

class VideoPlayerExtend;

// Players that are prepared ahead, by the names of their clips, so that a screen can play one at once.
class VideoSystem : public MonoSingleton<VideoSystem> {
 public:
  engine::Ref<engine::SceneObject> Root_Pool;
  engine::Dictionary<std::string, std::vector<engine::Ref<VideoPlayerExtend>>> MapVideoPlayerPool;

  void InitPrefab();
  // One more player for each name.
  void PreloadVideoPlayer(const std::string& pMvName);
  void PreloadVideoPlayer(const std::vector<std::string>& pMvNames);
  // Takes a prepared one out of the pool. None, with a warning, when there is none yet.
  engine::Ref<VideoPlayerExtend> GetVideoPlayer(const std::string& pMvName);
  void RecycleVideoPlayer(const std::string& pMvName, engine::Ref<VideoPlayerExtend> vp);
  // Resets and forgets the pooled players; their objects stay.
  void CleanUpPool();

 protected:
  void OnDisable() override { CleanUpPool(); }

 private:
  engine::Transform& PoolRoot();

  engine::Ref<engine::SceneObject> template_;

  DESCRIBED(VideoSystem)
};

}  // namespace Morrowgate::Tools::VideoManager
