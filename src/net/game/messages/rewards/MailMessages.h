#pragma once
// A mail's id is the decimal text of a 64-bit number.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

struct Mail : QuilletSerializable {
  Text Id;
  Text Source;  // the sender
  Text Title;
  Text Reward;
  bool Rewarded = false;
  DateTime CreatedAt;
  DateTime ExpireAt;

  DESCRIBED(Mail)
};

struct MailDetail : QuilletSerializable {
  Text Title;
  Text Content;
  Text Reward;
  DateTime CreatedAt;

  DESCRIBED(MailDetail)
};

struct MailState : QuilletSerializable {
  MapOf<std::string, Shared<Mail>> Mails;  // by id
  DateTime LastSearchAt;

  DESCRIBED(MailState)
};

struct GetMailState : QuilletSerializable {
  DESCRIBED(GetMailState)
};

struct GetMailDetail : QuilletSerializable {
  Text MailId;

  DESCRIBED(GetMailDetail)
};

struct GetMailReward : QuilletSerializable {
  Text MailId;

  DESCRIBED(GetMailReward)
};

struct GetAllMailRewards : QuilletSerializable {
  DESCRIBED(GetAllMailRewards)
};

struct DeleteMail : QuilletSerializable {
  Text MailId;

  DESCRIBED(DeleteMail)
};

}  // namespace Internet::Data
