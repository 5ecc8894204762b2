/*
 * Sets the process-wide date and time formats and gives the fields of a data module matching input
 * masks. MainVar::ExcelCompat decides in both whether the year comes first, so it must be set
 * before either runs.
 */
#include "foundation/dates/date_settings.h"

#include "foundation/main_var.h"
#include "platform/dataset/field.h"
#include "platform/system/regional_formats.h"

using namespace Qt::StringLiterals;

namespace {

// Components that are no fields, or of another type, are passed over. Fields keep the mask as
// text, so a later change of ExcelCompat doesn't reach them.
void setEditMask(TDataModule &module, TFieldType type, const QString &mask) {
    for (int i = 0; i < module.ComponentCount(); ++i)
        if (auto *field = dynamic_cast<TField *>(module.Components(i)); field && field->DataType() == type)
            field->EditMask = mask;
}

} // namespace

void SetDefaultDateFormat() {
    RegionalFormats &formats = regionalFormats();
    formats.dateSeparator = u'-';
    formats.shortDate = MainVar::ExcelCompat ? u"yyyy-mm-dd"_s : u"dd-mm-yyyy"_s;
    formats.timeSeparator = u':';
    formats.shortTime = u"hh:mm"_s;
    formats.longTime = u"hh:mm:ss"_s;
    MainVar::HourSeparator = u':';
}

QString dateEditMask() { return MainVar::ExcelCompat ? u"9999/99/99;1;_"_s : u"99/99/9999;1;_"_s; }
QString timeEditMask() { return u"!90:00;1;_"_s; }

void SetDateFieldsEditMask(TDataModule &module) { setEditMask(module, TFieldType::Date, dateEditMask()); }
void SetTimeFieldsEditMask(TDataModule &module) { setEditMask(module, TFieldType::Time, timeEditMask()); }
