/*
 * Splits one pop-up message into two records, one for when it shows and one for what it shows.
 * PopupPropertyId and Id both take the message's id, which links them.
 */
#include "data/records/notices/NoticeRecords.h"

#include "data/config/JsonReading.h"

namespace Corvane::Ironvale::Common::Prototype {

PopupPrototype::PopupPrototype(const Pb::PbPopupPrototype& pb)
    : BeginAt(pb.begin_at()),
      EndAt(pb.end_at()),
      PopupPropertyId(pb.id()),
      PopupWay(static_cast<Prototype::PopupWay>(pb.popup_way())),
      Priority(pb.priority()) {}

PopupPropertyPrototype::PopupPropertyPrototype(const Pb::PbPopupPrototype& pb)
    : Id(pb.id()),
      Type(static_cast<PopupType>(pb.type())),
      I18NTitle(pb.i18n_title()),
      I18NDesc(pb.i18n_desc()),
      Condition1(pb.condition1()),
      Background(pb.background()),
      Template(pb.template_()) {
    // Empty text is no JSON, so it's skipped and Condition2 stays none.
    if (!pb.condition2().empty()) Condition2 = MakePtr<Json>(ParseJson(pb.condition2()));
}

} // namespace Corvane::Ironvale::Common::Prototype
