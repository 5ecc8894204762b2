/*
 * Proposes the properties of a control to be added: a plain label, or a copy of another control a
 * little further down and to the right, under a free name.
 */
#include "forms/modification/new_controls.h"

using namespace Qt::StringLiterals;

namespace {

QString nameOfCopy(QString name, const std::function<bool(const QString &)> &isTaken) {
    // The name is returned without the prefix but tested with it, as added controls bear it on the
    // form.
    if (name.startsWith(addedControlPrefix))
        name.remove(0, addedControlPrefix.size());
    if (name.isEmpty())
        return name;
    const QChar last = name.back();
    // Only the last digit counts, and the number is appended, not replaced: "Edit9" gives
    // "Edit910".
    int number = last.isDigit() ? last.digitValue() + 1 : 2;
    while (isTaken(addedControlPrefix + name + QString::number(number)))
        ++number;
    return name + QString::number(number);
}

QString movedAside(const QString &place) {
    constexpr int step = 8;
    bool isNumber = false;
    const int number = place.toInt(&isNumber);
    // "40" becomes "48"; what is no number is handed on as typed.
    return isNumber ? QString::number(number + step) : place;
}

} // namespace

ControlProperties usualNewControl() {
    ControlProperties control{.kind = u"label"_s};
    control.application.width = u"100"_s;
    control.application.height = u"21"_s;
    control.web.isVisible = false;
    return control;
}

ControlProperties copyOf(const ControlProperties &copied,
                         const std::function<bool(const QString &name)> &isTaken) {
    ControlProperties control = usualNewControl();
    control.name = nameOfCopy(copied.name, isTaken);
    control.kind = copied.kind;
    control.caption = copied.caption;
    control.table = copied.table;
    control.field = copied.field;
    const ControlLayout &place = copied.application;
    // The parent isn't taken over, and web layout and order stay those of a usual new control.
    control.application = {.left = movedAside(place.left),
                           .top = movedAside(place.top),
                           .width = place.width,
                           .height = place.height};
    return control;
}
