#include "Till.h"

#include <atomic>
#include <boost/xpressive/xpressive_dynamic.hpp>

#include "Acts.h"
#include "SlowLine.h"
#include "engine/base/Log.h"
#include "engine/base/json/Json.h"
#include "net/game/messages/Messages.h"
#include "server/rules/Account.h"

using namespace engine;

namespace Touring {
namespace {

std::atomic<int> requests = 0;
bool awaitsAnswers = false, isSecondPress = false;
std::string shownAtPress;

void Check(const std::vector<int>& price) {
  const std::string amounts = Json::Write(price);
  if (isSecondPress) Log::Error("Tour: a second press paid {0}; it said {1}", amounts, shownAtPress);
  if (!NamesAll(shownAtPress, price)) Log::Error("Tour: {0} was paid where it said {1}", amounts, shownAtPress);
}

}  // namespace

Amounts Held() { return *TheServer().Current().Record.PlayerBag->Items; }

std::vector<int> Surplus(const Amounts& more, const Amounts& less) {
  std::vector<int> amounts;
  for (const auto& [item, count] : more) {
    if (count > less.ValueOr(item)) amounts.push_back(count - less.ValueOr(item));
  }
  return amounts;
}

bool NamesAll(const std::string& texts, const std::vector<int>& amounts) {
  return !amounts.empty() && std::ranges::all_of(amounts, [&](int amount) {
    return amount == 1 || regex_search(texts, boost::xpressive::sregex::compile(Format("[^0-9.]{0}[^0-9.%]", amount)));
  });
}

Routine Till::Watch(float answerDelay) {
  const bool isSlow = answerDelay > 0;
  TheServer().SetMishaps([isSlow](const std::string&) {
    ++requests;
    return isSlow ? SlowLine::Delay() : Server::LocalServer::Mishap::None;
  });
  Amounts held = Held();
  for (int seen = 0;; co_await NextFrame()) {
    awaitsAnswers = isSlow && SlowLine::Deliver(answerDelay);
    const int count = requests;
    if (std::exchange(seen, count) == count) continue;
    const Amounts before = std::exchange(held, Held());
    if (const std::vector<int> price = Surplus(before, held); !price.empty()) Check(price);
  }
}

void Till::NotePress(std::string shown) {
  shownAtPress = std::move(shown);
  isSecondPress = false;
}

void Till::NoteSecondPress() { isSecondPress = true; }
int Till::RequestsSeen() { return requests; }
bool Till::AwaitsAnswers() { return awaitsAnswers; }

}  // namespace Touring
