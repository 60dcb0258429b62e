#include "net/game/messages/rewards/MailMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(Mail) {
  type.Inherits<QuilletSerializable>()
      .Message(13900)
      .Fields<&Mail::Id, &Mail::Source, &Mail::Title, &Mail::Reward, &Mail::Rewarded, &Mail::CreatedAt,
              &Mail::ExpireAt>();
}

DESCRIBE(MailDetail) {
  type.Inherits<QuilletSerializable>()
      .Message(13901)
      .Fields<&MailDetail::Title, &MailDetail::Content, &MailDetail::Reward, &MailDetail::CreatedAt>();
}

DESCRIBE(MailState) {
  type.Inherits<QuilletSerializable>().Message(13902).Fields<&MailState::Mails, &MailState::LastSearchAt>();
}

DESCRIBE(GetMailState) { type.Inherits<QuilletSerializable>().Message(13905); }

DESCRIBE(GetMailDetail) { type.Inherits<QuilletSerializable>().Message(13904).Fields<&GetMailDetail::MailId>(); }

DESCRIBE(GetMailReward) { type.Inherits<QuilletSerializable>().Message(13903).Fields<&GetMailReward::MailId>(); }

DESCRIBE(GetAllMailRewards) { type.Inherits<QuilletSerializable>().Message(13906); }

DESCRIBE(DeleteMail) { type.Inherits<QuilletSerializable>().Message(13907).Fields<&DeleteMail::MailId>(); }

}  // namespace Internet::Data
