#include "main/settings/setting_values.h"

#include "foundation/dates/fixed_dates.h"
#include "foundation/my_lib_text.h"
#include "platform/system/exception.h"
#include "platform/system/format_date.h"

using namespace Qt::StringLiterals;

namespace {

const QString lineBreak = u"@$%"_s;

std::optional<Variant> moment(TDateTime (*read)(QStringView), const QString &text) {
    try {
        return Variant::dateTime(read(text));
    } catch (const Exception &) {
        return std::nullopt;
    }
}

} // namespace

QString settingText(const Variant &value, TIniType type) {
    switch (type) {
    case itDate:
        return formatDateTime(u"dd-mm-yyyy", value.toDateTime());
    case itTime:
        return formatDateTime(u"hh':'nn':'ss", value.toDateTime());
    case itBoolean:
        return MyLib::BoolToStr(value.toBool());
    case itMemo:
        return ReplaceCrLf(value.toString(), lineBreak);
    default:
        return value.toString();
    }
}

std::optional<Variant> settingValue(const QString &text, TIniType type) {
    switch (type) {
    case itInteger: {
        bool valid = false;
        const int number = text.toInt(&valid);
        return valid ? std::optional<Variant>(number) : std::nullopt;
    }
    case itDate:
        return moment(FixedStrToDate, text);
    case itTime:
        return moment(FixedStrToTime, text);
    case itBoolean:
        return StrToBool(text);
    case itMemo:
        return RestoreCrLf(text, lineBreak);
    default:
        return text;
    }
}
