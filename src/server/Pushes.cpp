#include "server/Pushes.h"

#include "engine/base/json/Json.h"
#include "net/game/messages/Blank.h"
#include "net/game/messages/Messages.h"

using namespace Internet::Data;
using engine::Share;

namespace Server {
namespace {

constexpr int Stamina = static_cast<int>(ITEM_TYPE::STAMINA);

template <class T>
bool Differ(const T& one, const T& other) {
  return engine::Json::Write(one) != engine::Json::Write(other);
}

// A changed piece travels as a gain, which replaces it.
template <class Piece>
void ComparePieces(const MapOf<int64_t, Shared<Piece>>& before, const MapOf<int64_t, Shared<Piece>>& after,
                   std::vector<Shared<Piece>>& gained, std::vector<int64_t>& lost) {
  for (const auto& [id, piece] : *after) {
    if (Differ(before->ValueOr(id), piece)) gained.push_back(piece);
  }
  for (const auto& [id, piece] : *before) {
    if (!after->Contains(id)) lost.push_back(id);
  }
}

UpdateBag BagChange(const PlayerBag& before, const PlayerBag& after) {
  auto change = Blank<UpdateBag>();
  ComparePieces(before.Weapons, after.Weapons, *change.Add->Weapons, *change.Remove->Weapons);
  ComparePieces(before.Armors, after.Armors, *change.Add->Armors, *change.Remove->Armors);
  ComparePieces(before.BioChips, after.BioChips, *change.Add->BioChips, *change.Remove->BioChips);
  for (const auto& [item, count] : *after.Items) {
    const int gain = count - before.Items->ValueOr(item);
    if (gain != 0) (gain > 0 ? change.Add->Items : change.Remove->Items)->Add(item, std::abs(gain));
  }
  return change;
}

PlayerUpdateStamina StaminaChange(const PlayerBag& before, const PlayerBag& after) {
  PlayerUpdateStamina change;
  change.Last = before.Items->ValueOr(Stamina);
  change.Current = after.Items->ValueOr(Stamina);
  return change;
}

bool Brings(const QuilletSerializable* answer, const engine::TypeInfo& part) {
  if (!answer) return false;
  const engine::TypeInfo& type = answer->GetType();
  return &type == &part ||
         std::ranges::any_of(type.Fields, [&](const engine::FieldInfo& field) { return field.Type->Element == &part; });
}

}  // namespace

std::vector<Quillet::MessagePtr> PushesBetween(const PlayerInfo& before, const PlayerInfo& after,
                                               const QuilletSerializable* answer) {
  std::vector<Quillet::MessagePtr> pushes;
  if (Brings(answer, PlayerInfo::StaticType())) return pushes;
  const auto pushPart = [&]<class Part>(const Shared<Part>& old, const Shared<Part>& now) {
    if (Differ(old, now) && !Brings(answer, Part::StaticType())) pushes.push_back(now);
  };

  UpdateBag bag = BagChange(*before.PlayerBag, *after.PlayerBag);
  if (!answer && bag.Add->Items->Remove(Stamina))
    pushes.push_back(Share(StaminaChange(*before.PlayerBag, *after.PlayerBag)));
  if (Differ(bag, Blank<UpdateBag>())) pushes.push_back(Share(bag));

  // The client celebrates each of these two, so they come only with another bonus.
  const PlayerSlots &oldSlots = *before.PlayerSlots, &slots = *after.PlayerSlots;
  const auto slotBonus = [](const PlayerSlots& of) { return of.EquipSlotLevelResonance->CurResonanceEquipSlotLevel; };
  const auto armorBonus = [](const PlayerSlots& of) {
    return std::pair(of.ArmorEquipResonance->CurResonanceOnArmorMinGrade,
                     of.ArmorEquipResonance->CurResonanceOnArmorMinQuality);
  };
  if (slotBonus(oldSlots) != slotBonus(slots)) pushes.push_back(slots.EquipSlotLevelResonance);
  if (armorBonus(oldSlots) != armorBonus(slots)) pushes.push_back(slots.ArmorEquipResonance);

  pushPart(before.PlayerSlots, after.PlayerSlots);
  pushPart(before.ChapterState, after.ChapterState);
  pushPart(before.PlayerTime, after.PlayerTime);
  pushPart(before.PlayerGacha, after.PlayerGacha);
  pushPart(before.YieldStat, after.YieldStat);
  pushPart(before.MissionState, after.MissionState);
  pushPart(before.SignState, after.SignState);
  pushPart(before.HintState->ChallengeHintState, after.HintState->ChallengeHintState);
  pushPart(before.HintState->BioChipMainSlotHintState, after.HintState->BioChipMainSlotHintState);
  // A battle's result has it too, but the client takes it only from a push.
  if (Differ(before.BossFightInfo, after.BossFightInfo)) pushes.push_back(after.BossFightInfo);

  // The systems that a level opens come with the whole record: their own push would mark them as seen. The client
  // refreshes its models on a change of the bag.
  if (after.PlayerBase->Level != before.PlayerBase->Level) {
    PlayerLevelUp levelUp;
    levelUp.Level = after.PlayerBase->Level;
    pushes.insert(pushes.end(), {Share(after), Share(Blank<UpdateBag>()), Share(levelUp)});
  }
  return pushes;
}

}  // namespace Server
