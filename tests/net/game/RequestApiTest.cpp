#include "engine/base/json/Json.h"
#include "engine/lua/Lua.h"
#include "net/game/Data.h"
#include "support/EngineTest.h"
#include "support/server/StandInGame.h"

using namespace Internet::Data;
using namespace testing;
using engine::Share;
using Quillet::QuilletServerError;
using SamplePlayer::Blank;

namespace {

struct KnownError {
  int32_t Code;
  std::string_view Text;
};
// Drops the name and keeps the code and text, so the error list becomes a plain array that can be
// indexed.
#define KNOWN_ERROR(Name, code, text) {code, text},
constexpr KnownError KnownErrors[] = {GAME_ERRORS(KNOWN_ERROR)};

// One request, through its own operation and without its types.
struct Operation {
  const engine::TypeInfo& Request;
  const engine::TypeInfo& Answer;
  // Casts its argument without a check, so the request must be of exactly the type that Request
  // describes. The tests ensure this by creating it from that type's MessageId.
  Quillet::MessagePtr (*Call)(const QuilletSerializable&);
};

class RequestApi : public GameTest {
 protected:
  // The slots are filled before Connect, so that no push can arrive while its slot is still empty.
  RequestApi() {
    Quillet::NetClock::Hold();
    Data::Init(Line);
#define RECEIVE(Name) Data::OnEvent##Name = [this](Shared<Name> push) { Pushed.emplace_back(#Name, push); };
    GAME_PUSHES(RECEIVE)
    Await(Line->Connect());
  }

  static std::vector<Operation> Operations() {
// The lambda captures nothing, which lets it convert to the plain function pointer in Operation.
#define OPERATION(Name, Answer)                                                                 \
  {Name::StaticType(), Answer::StaticType(), [](const QuilletSerializable& request) {           \
     return Quillet::MessagePtr(Await(Data::Request##Name(static_cast<const Name&>(request)))); \
   }},
    return {GAME_REQUESTS(OPERATION)};
  }

  template <class R>
  static Shared<AnswerTo<R>> Ask(std::string_view json = "{}") {
    return Await(Data::Request(engine::Json::Read<R>(json)));
  }

  StandInGame Server;
  // Must stay below Server, because members are initialised in order of declaration and this one
  // is built from Server.
  engine::Ref<Quillet::QuilletClient> Line = Server.Builder().Build();
  std::vector<std::pair<std::string, Quillet::MessagePtr>> Pushed;
};

TEST_F(RequestApi, EveryRequestGetsItsAnswer) {
  // One set of arguments is read into all request types, which is why fields of unrelated requests
  // stand side by side.
  const std::string arguments = R"({"Id":1,"ArmorId":1,"ArmorIds":[2],"GainId":3,"Count":1,"ChapterId":1101,
      "CourseId":1101,"Nickname":"鹭","ArmorSlot":2,"EquipType":1,"BioChipSlotType":2,"MailId":"1","MissionId":1,
      "MissionKey":1,"MissionType":1,"StoreId":1,"TransactionId":1})";

  ASSERT_THAT(Operations(), SizeIs(80));
  for (const Operation& operation : Operations()) {
    SCOPED_TRACE(operation.Request.Name);
    const Quillet::MessagePtr request = QuilletSerializable::GetTypeInterface(*operation.Request.MessageId);
    request->UnmarshalJson(arguments);
    // Compares the addresses of the type descriptions, so an answer of another type fails even if
    // its fields look alike.
    EXPECT_EQ(&operation.Call(*request)->GetType(), &operation.Answer);
    EXPECT_EQ(Server.Arrivals(request->MsgId()).at(0).Message->MarshalJson(), request->MarshalJson());
  }
}

TEST_F(RequestApi, EveryRequestIsRefusedWithTheClientsOwnText) {
  ASSERT_EQ(std::size(KnownErrors), 54u);
  for (size_t next = 0; const Operation& operation : Operations()) {
    // The 80 operations share 54 errors by wrapping round: operation 53 gets the last error,
    // operation 54 starts again at index 0 and operation 79 ends at index 25. So each error is
    // used at least once.
    const KnownError error = KnownErrors[next++ % std::size(KnownErrors)];
    const uint16_t id = *operation.Request.MessageId;
    // The handler captures by copy because it stays with the server after this round's locals are
    // gone. Its text differs from the table's, so a match proves that the client looked the text
    // up by code.
    Server.On(id, [=](const auto&) { return Share(Quillet::QuilletError(error.Code, "the server's text")); });
    EXPECT_THAT([&] { operation.Call(*QuilletSerializable::GetTypeInterface(id)); },
                Throws<QuilletServerError>(AllOf(Field(&QuilletServerError::Code, error.Code),
                                                 Field(&QuilletServerError::Message, error.Text))))
        << operation.Request.Name;
  }
  // The loop compares the table with itself; this literal pins one code to its actual text.
  Server.Refuse<EnterChapter>(2102);
  EXPECT_THAT([] { Ask<EnterChapter>(); }, ThrowsMessage<QuilletServerError>("体力不足"));
}

TEST_F(RequestApi, EveryPushReachesItsSlot) {
#define PUSH(Name) Server.Push(Blank<Name>());
  // The request after the pushes serves as a fence: its answer follows them on the same line, so
  // they have been delivered once Ask returns.
  GAME_PUSHES(PUSH)
  Ask<GetPlayerTime>();
  ASSERT_THAT(Pushed, SizeIs(29));
  for (const auto& [slot, push] : Pushed) EXPECT_EQ(push->GetType().Name, slot);
}

TEST_F(RequestApi, APushWithAnEmptySlotIsLostAndEndsThatFramesPushes) {
  Data::OnEventPlayerLevelUp = nullptr;
  // Disabling the line holds back both pushes, so that they wait together for the same frame.
  Line->SetEnabled(false);
  Server.Push(PlayerLevelUp());
  Server.Push(PlayerTime());
  Ask<GetPlayerTime>();
  Line->SetEnabled(true);
  // This frame meets the push without a slot, logs it and stops; PlayerTime stays queued until the
  // next Step.
  Step();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("unhandled message")));
  EXPECT_THAT(Pushed, IsEmpty());
  Step();
  EXPECT_THAT(Pushed, ElementsAre(Pair("PlayerTime", _)));
}

TEST_F(RequestApi, WithoutAClientTheTaskFailsAndARestartEmptiesTheSlots) {
  App.Restart();
  EXPECT_FALSE(Data::OnEventMail);
  // The call itself does not throw. The failure is kept in the task and comes out at Result.
  const auto request = Data::RequestGetPlayerInfo(GetPlayerInfo());
  EXPECT_THROW(request.Result(), engine::MissingObject);
}

TEST_F(RequestApi, ScriptsAskAndListen) {
  Server.Accounts().Answer("api/servers", HttpAnswer::Data(R"({"serverList":[{"Name":"east"}]})"));
  Server.On<GetBuffList>([](const GetBuffList& request) {
    BuffList offer;
    // The answer is built from the request: a length of 2 and the NPC trigger give {2002, 2002},
    // which the script checks. A lost trigger would give zeros.
    offer.Buffs.Ensure().assign(request.BuffListLen, request.Trigger == TRIGGER::NPC ? 2002 : 0);
    return offer;
  });
  Server.On<WeaponRankUp>([](const WeaponRankUp& request) { return *SamplePlayer::NewWeapon(request.GainId); });
  Server.On<DecomposeArmor>([this](const DecomposeArmor& request) {
    UpdateBag change;
    change.Remove.Ensure().Armors = request.ArmorIds;
    // Pushed before the handler returns its answer, so the script's listener has run by the time
    // its Await resumes.
    Server.Push(change);
    return ItemAddInfo();
  });
  Server.Refuse<EnterChapter>(Data::ERR_UNLOCK_CHAPTER.Code);
  Server.On<ChangeNickname>([](const ChangeNickname& request) {
    PlayerBase base;
    base.Nickname = request.Nickname;
    return base;
  });
  engine::Lua::Globals().Set("line", Line);
  // Await suspends the coroutine, so Run returns before the script is done. The weapon id
  // 9007199254740993 is 2^53 + 1, which a double would round to ...992, so the comparisons also
  // prove that ids cross into Lua as whole integers.
  engine::Lua::Run(R"(
    local Wire = Types.Internet.Data
    local Data = Wire.Data
    assert(Types.Client.Client.Connect and Types.QuilletClient.Login and line:IsConnected())
    assert(Types.RespServerInfo("10.0.0.1", 80).port == 80)
    assert(Types.RespServerList(nil, 0, 10, 1, {Types.ServerInfo(7, "east")}).serverList[1].Name == "east")

    local pushed
    Data.OnEventUpdateBag = function(change) pushed = change end
    coroutine.wrap(function()
      local buffs = Data.RequestGetBuffList(Wire.GetBuffList(Wire.TRIGGER.NPC, 2)):Await().Buffs
      assert(#buffs == 2 and buffs[2] == 2002)

      local player = Data.RequestGetPlayerInfo(Wire.GetPlayerInfo()):Await()
      local weaponId = player.PlayerSlots.EquipSlots[Wire.EQUIP_TYPE.WEAPON]
      assert(weaponId == 9007199254740993 and player.ChapterState.UnlockChapterIds[1] == 1101)
      assert(Data.RequestWeaponRankUp(Wire.WeaponRankUp(weaponId)):Await().Id == weaponId)

      local decompose = Wire.DecomposeArmor()
      decompose.ArmorIds = {weaponId + 6}
      Data.RequestDecomposeArmor(decompose):Await()
      assert(pushed.Remove.Armors[1] == weaponId + 6)

      local refused = Data.RequestEnterChapter(Wire.EnterChapter{ChapterId = 9})
      local fine, why = pcall(refused.Await, refused)
      assert(not fine and why == Data.ERR_UNLOCK_CHAPTER.Message, why)

      assert(line:RequestResponse(Wire.ChangeNickname("鹭")):Await():Res().Nickname == "鹭")
      assert(line:PostAsync("api/servers"):Await():Res().serverList[1].Name == "east")
      finished = true
    end)())",
                   "test");
  // A failed assert in the coroutine leaves finished unset, so this check also covers the
  // assertions made after the first Await.
  EXPECT_TRUE(Sandbox::StepUntil([] { return engine::Lua::Globals().Get<bool>("finished"); }));
  EXPECT_EQ(Server.Last<EnterChapter>()->ChapterId, 9);
}

}  // namespace
