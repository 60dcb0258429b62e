#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace engine {
class Sprite;
}

struct VN_Character {
  std::string name;
  engine::Ref<engine::SceneObject> paint;  // the image of its first child shades it while another speaks
  engine::Ref<engine::SceneObject> spine;  // not shown by the player

  DESCRIBED(VN_Character)
};

struct VN_Background {
  std::string name;
  engine::Ref<engine::Sprite> back;

  DESCRIBED(VN_Background)
};

// A story's cast and places.
class VN_Database : public engine::Asset {
 public:
  std::vector<VN_Character> characterList;
  std::vector<VN_Background> backgroundList;
  std::string CSVFileName;  // among the streaming assets, without ".csv"
  // By name, once a VNTestData has woken.
  engine::Dictionary<std::string, VN_Character> characters;
  engine::Dictionary<std::string, engine::Ref<engine::Sprite>> backgrounds;

  DESCRIBED(VN_Database)
};

// Beside a VNCtrl: the story that it plays.
class VNTestData : public engine::Component {
 public:
  engine::Ref<VN_Database> VN_Data;

 protected:
  void OnWake() override;

  DESCRIBED(VNTestData)
};
