#include "support/server/StandInGame.h"

#include "net/game/Data.h"

using namespace Internet::Data;

StandInGame::StandInGame() {
#define ANSWER_BLANK(Request, Reply) \
  On(Request().MsgId(), [](const Arrival&) { return engine::Share(Blank<Reply>()); });
  GAME_REQUESTS(ANSWER_BLANK)
  Answer<GetPlayerInfo>(SamplePlayer::NewPlayer());
}
