#include "ui/widgets/items/Countdown.h"

#include "game/progress/RecordView.h"
#include "net/game/connection/Client.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;

namespace Countdown {
namespace {

TimeSpan To(DateTime moment) {
  const DateTime now = moment.Kind() == DateTimeKind::Utc ? DateTime::UtcNow() : DateTime::Now();
  return std::max(moment - now - Net::Client::Instance()->tsClientDeltaTimeWithServer, TimeSpan::zero());
}

}  // namespace

TimeSpan ToNextDay() { return To(OrEmpty(RecordView::Current()->PlayerTime).NextDayUpdate); }

TimeSpan ToNextWeek() { return To(OrEmpty(RecordView::Current()->PlayerTime).NextWeekUpdate); }

std::string ClockText(TimeSpan left) { return (DateTime() + left).ToString("HH:mm:ss"); }

}  // namespace Countdown
