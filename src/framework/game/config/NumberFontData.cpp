#include "framework/game/config/NumberFontData.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "framework/game/resources/ResourcesHelp.h"

using namespace engine;

void NumberFontData::Check() const {
  if (AtlasName.empty()) Log::Error("错误! 需填入图集名称");
}

Ref<Sprite> NumberFontData::GetPopSprite(const std::string& name) const {
  const auto found = std::ranges::find(PopSpriteDatas, name, &PopSpriteData::Name);
  return found == PopSpriteDatas.end() ? PopSpriteDatas.at(0).Sprite : found->Sprite;
}

Ref<Sprite> NumberFontData::GetSignSprite(NumberFontType type) const {
  Check();
  return Load(AtlasName, ToString(type) + "_sign");
}

std::vector<Ref<Sprite>> NumberFontData::GetNumSpriteList(const std::vector<int>& numberList,
                                                          NumberFontType type) const {
  Check();
  std::vector<Ref<Sprite>> sprites;
  for (const int digit : numberList) sprites.push_back(Load(AtlasName, Format("_p_{0}_{1}", type, digit)));
  return sprites;
}

Ref<Sprite> NumberFontData::Load(const std::string& atlasName, const std::string& name) const {
  return ResourcesHelp::LoadSprite(atlasName, name, AtlasTypeDef::Battle);
}

DESCRIBE(PopSpriteData) { type.Fields<&PopSpriteData::Name, &PopSpriteData::Sprite>(); }

DESCRIBE(SpriteNumberData) {
  type.Fields<&SpriteNumberData::type, &SpriteNumberData::sign, &SpriteNumberData::number>();
}

DESCRIBE(NumberFontData) {
  using T = NumberFontData;
  type.Inherits<Asset>()
      .Fields<&T::AtlasName, &T::PopSpriteDatas>()
      .Methods<&T::Check, &T::GetPopSprite, &T::GetSignSprite, &T::GetNumSpriteList, &T::Load>();
}
