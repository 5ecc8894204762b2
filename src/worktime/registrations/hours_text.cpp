#include "worktime/registrations/hours_text.h"

#include "foundation/lib_general.h"
#include "foundation/messages.h"
#include "platform/dataset/field.h"
#include "worktime/calendars/durations.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

bool StrHoursToFloat(const QString &Text, double &Value, bool Check) {
    Value = 0;
    if (Text.isEmpty())
        return true;
    // Whatever stands behind two digits of minutes, such as seconds, is passed over.
    static const QRegularExpression form(uR"(^(-?)(\d{1,7})(?:\D(\d\d|\d?$)|$))"_s);
    const QRegularExpressionMatch parts = form.match(Text);
    if (!parts.hasMatch()) {
        ErrorMsg(u"Niewłaściwy format. (GG'MM)"_s);
        return false;
    }
    Value = parts.captured(2).toInt() + parts.captured(3).toInt() / 60.0;
    if (parts.capturedLength(1) > 0)
        Value = -Value;
    if (Check && Value > 24) {
        ErrorMsg(u"Niewłaściwa wartość. (0'00-24'00)"_s);
        return false;
    }
    return true;
}

void showMinutesAsHours(TField &field) {
    field.OnGetText = [](TField &minutes, QString &text, bool) {
        text = Lib::IntToHoursStr(minutes.AsInteger(), 60);
    };
    field.OnSetText = [](TField &minutes, const QString &text) {
        double hours = 0;
        StrHoursToFloat(text, hours, false);
        minutes.SetAsInteger(minutesOfHours(hours));
    };
}
