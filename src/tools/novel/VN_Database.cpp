#include "tools/novel/VN_Database.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"

using namespace engine;

void VNTestData::OnWake() {
  for (const VN_Character& character : VN_Data->characterList) VN_Data->characters.TryAdd(character.name, character);
  for (const VN_Background& place : VN_Data->backgroundList) VN_Data->backgrounds.TryAdd(place.name, place.back);
}

DESCRIBE(VN_Character) { type.Fields<&VN_Character::name, &VN_Character::paint, &VN_Character::spine>(); }

DESCRIBE(VN_Background) { type.Fields<&VN_Background::name, &VN_Background::back>(); }

DESCRIBE(VN_Database) {
  using T = VN_Database;
  type.Inherits<Asset>().Fields<&T::characterList, &T::backgroundList, &T::CSVFileName>();
}

DESCRIBE(VNTestData) { type.Inherits<Component>().Fields<&VNTestData::VN_Data>(); }
