#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/assets/Asset.h"

namespace engine {
class Sprite;
}

DESCRIBED_ENUM(NumberFontType, White, Pink, Green, Yellow, WhiteHp, Blue, Blue1);

struct PopSpriteData {
  std::string Name;
  engine::Ref<engine::Sprite> Sprite;
  DESCRIBED(PopSpriteData)
};

struct SpriteNumberData {
  NumberFontType type = NumberFontType::White;
  engine::Ref<engine::Sprite> sign;
  std::array<engine::Ref<engine::Sprite>, 10> number;
  DESCRIBED(SpriteNumberData)
};

// The sprites of floating combat text. In the atlas, Pink's 7 is "_p_Pink_7" and its sign "Pink_sign".
class NumberFontData : public engine::Asset {
 public:
  std::string AtlasName;
  std::vector<PopSpriteData> PopSpriteDatas;

  // Logs an error when there is no atlas name.
  void Check() const;
  // The first entry's sprite for an unknown name; throws when there are no entries.
  engine::Ref<engine::Sprite> GetPopSprite(const std::string& name) const;
  engine::Ref<engine::Sprite> GetSignSprite(NumberFontType type) const;
  std::vector<engine::Ref<engine::Sprite>> GetNumSpriteList(const std::vector<int>& numberList,
                                                            NumberFontType type) const;
  // The atlas is unloaded with the battle's.
  engine::Ref<engine::Sprite> Load(const std::string& atlasName, const std::string& name) const;

  DESCRIBED(NumberFontData)
};
