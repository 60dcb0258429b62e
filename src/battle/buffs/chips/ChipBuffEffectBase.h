#pragma once
#include "battle/buffs/BuffEffectBase.h"
#include "engine/base/Dictionary.h"
#include "engine/base/text/Parse.h"

struct BattleClearEvent;
struct EnterRoomEvent;

// What a chip does in a battle. A script starts it; it then installs itself in the first room, and uninstalls itself
// when the battle is cleared. A run that is resumed in a later room goes without it.
class ChipBuffEffectBase : public engine::Polymorphic {
 public:
  using Record = engine::Shared<BuffEffectConfig>;

  int ID = 0, ChipLv = 0;                                                              // the starter's
  engine::Dictionary<int, engine::Shared<BuffEffectBase::Stack>> Dic_BuffEffectStack;  // the effects that it holds
  std::string paramatersStr;                                                           // "number|..."
  std::vector<std::string> paraArray;
  bool IsparaInit = false;

  void InitChip(const std::string& paramaterStr);
  void SplitInitConfigValue();
  // 0 for one that is missing or no such number.
  template <class T>
  T GetValue(int Index) {
    if (!IsparaInit) SplitInitConfigValue();
    return Index >= 0 && Index < std::ssize(paraArray) ? engine::TryParse<T>(paraArray[Index]).value_or(0) : 0;
  }

  void OnInstallEventHandle(const EnterRoomEvent&);
  void OnUnInstallEventHandle(const BattleClearEvent&);

  // Reads the parameters.
  virtual void InitConfig() = 0;
  virtual void OnInstall() = 0;
  // Takes back its listeners and every effect.
  virtual void OnUninstall();

  // A permanent effect, on the stack of that id.
  virtual void AddBuffEffect(Record data, int buffid);
  // The stack's oldest, if it has any.
  virtual void RemoveBuffEffect(Record data, int buffid) { OnRemoveBuffEffect(data, buffid); }
  virtual void OnAddBuffEffect(Record data, int buffid) = 0;
  virtual void OnRemoveBuffEffect(Record data, int buffid);

 protected:
  Holdings installed_;

 private:
  Holdings started_;

  DESCRIBED(ChipBuffEffectBase)
};
