#include "data/player/PlayerTalentData.h"

#include "engine/base/types/Describe.h"

int PlayerTalentData::GetTalentByType(TalentType type) const {
  const int byType[] = {HP, DEF, SPD, ATK, CRI, CRIRate, AtkRate, DEFRate, HPCure};
  const auto index = static_cast<size_t>(type);
  return index < std::size(byType) ? byType[index] : -1;
}

DESCRIBE(PlayerTalentData) {
  using T = PlayerTalentData;
  type.Fields<&T::HP, &T::ATK, &T::DEF, &T::SPD, &T::CRI, &T::CRIRate, &T::AtkRate, &T::DEFRate, &T::HPCure>()
      .Methods<&T::GetTalentByType>();
}
