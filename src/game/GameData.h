#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"
#include "framework/core/Holder.h"
#include "framework/core/MonoSingleton.h"
#include "framework/core/events/NetworkEventType.h"
#include "game/Handlers.h"

namespace Internet::Data {
struct ChapterInfo;
#define DECLARE_MESSAGE(Message, Handler) struct Message;
PUSH_HANDLERS(DECLARE_MESSAGE)
#undef DECLARE_MESSAGE
}  // namespace Internet::Data

class PlayerData;
struct NetworkEvent;
struct UpdateNetBagInfoEvent;

// The player model. It builds the models of progress from the tables and keeps them in step with the server's record.
// Every NetworkEvent becomes a request here, and every push of the server lands here. The two records themselves are
// PlayerModel's, where the layers below read them.
class GameData : public Holder<MonoSingleton<GameData>> {
 public:
  int PlayerLevelOrg = 0;  // the level that the player was last told of
  engine::Dictionary<NetworkEventType, engine::Callback<const NetworkEvent&>> MapNetTypeToActions;

  // From the tables alone. When it throws there is no local record.
  static void BuildModels();
  // The same, and the scripts start a moment later. The task ends with that, and fails when they do.
  engine::Task<> InitData();
  // After a login. `OnNetSaveFlushCall` hears whether the flags that the server keeps have come.
  void OnGameLoadIn(engine::Shared<Internet::Data::PlayerInfo> info, engine::Callback<bool> OnNetSaveFlushCall);
  // A later copy of the record, of which some pushes may have been lost.
  void Renew(engine::Shared<Internet::Data::PlayerInfo> record);
  // These two do nothing without the server's record.
  void UpdateNetInfo();
  void UpdateNetBagInfo();
  // Empties the models. The next access makes a new GameData.
  void ClearData();

  static void CheckNetSaveData(engine::Callback<bool> OnSuccessFlushCall);
  static void CheckGuideNetSaveData(const std::vector<std::string>& list, engine::Callback<bool> OnSuccessFlushCall);
  static bool HasBattleArchive(int chapId);
  // Whether a run's start may have been paid that has not led into its battle.
  static bool HasUnfinishedStart();
  static void ResetEndlessSave(int id);

  void NetworkEventHandler(const NetworkEvent& e);
  // Logs a failure that is no refusal by the server.
  static void CommonErrorHandler(std::exception_ptr exception);

#define DECLARE_REQUEST_HANDLER(Kind, Handler) static void Handler(const NetworkEvent& e);
  REQUEST_HANDLERS(DECLARE_REQUEST_HANDLER)
#undef DECLARE_REQUEST_HANDLER

#define DECLARE_PUSH_HANDLER(Message, Handler) void Handler(engine::Shared<Internet::Data::Message> message);
  PUSH_HANDLERS(DECLARE_PUSH_HANDLER)
#undef DECLARE_PUSH_HANDLER

 protected:
  void OnWake() override;

 private:
  static engine::Task<engine::Shared<Internet::Data::ChapterInfo>> OnBattleTypeStart();
  static engine::Task<bool> StartBattle();

  engine::Task<> StartScripts();
  void InitNetMap();
  void UpdateNetBagInfoHandler(const UpdateNetBagInfoEvent&) { UpdateNetBagInfo(); }

  DESCRIBED(GameData)
};
