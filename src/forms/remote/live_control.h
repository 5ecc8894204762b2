#pragma once

#include "forms/control.h"

// By this number the host knows a control: what fits the record of its parameter.
inline qint32 identityOf(const QWidget &control) { return qint32(asParameter(control)); }

// The control of that window that a message names by parameter or identity. None when it has none of that
// kind any more.
template <typename Control>
Control *liveControl(const QWidget &form, qint64 parameter) {
    for (QWidget *control : form.findChildren<QWidget *>())
        if (asParameter(*control) == parameter || identityOf(*control) == parameter)
            return dynamic_cast<Control *>(control);
    return nullptr;
}
