#include "forms/remote/form_info.h"

#include <algorithm>

namespace {

enum Length : quint8 { withoutDetails, withDetails, withName, withCaption };

} // namespace

// The code comes last: a host that sees it finds the record whole.
void TFormInfo::tell(FormNews news, const Values &values) const {
    std::fill_n(bytes, size, quint8(0));
    set(Handle, values.handle);
    set(Left, values.place.x());
    set(Top, values.place.y());
    set(Width, values.place.width());
    set(Height, values.place.height());
    set(Caption, values.caption);
    set(Name, values.name);
    set(Main, values.main);
    set(Modal, values.modal);
    set(BorderStyle, values.borderStyle);
    set(XPos, values.x);
    set(Long, !values.caption.isEmpty()                                                 ? withCaption
              : !values.name.isEmpty()                                                  ? withName
              : values.x != 0 || values.borderStyle || values.modal || values.main != 0 ? withDetails
                                                                                        : withoutDetails);
    announce(Msg, quint8(news));
}
