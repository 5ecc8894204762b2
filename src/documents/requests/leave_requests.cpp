// An employee asks for leave: for a row of "KARTA URLOPOWA", or unpaid for one of "NIEOBECNOŚCI".

#include "documents/employment/place_of_work.h"
#include "documents/engine/open_tables.h"
#include "foundation/lib_general.h"
#include "worktime/calendars/day_length.h"
#include "worktime/tables/card_codes.h"
#include "worktime/worktime_module.h"

using namespace Qt::StringLiterals;

namespace {

// What he asks for, in the genitive.
constexpr std::pair<LeaveKind, QStringView> requestedLeaves[] = {
    {rdUrlopWypoczynkowy, u"urlopu wypoczynkowego"},
    {rdUrlopOkoliczn, u"urlopu okolicznościowego"},
    {rdUrlopOpNadDzieck, u"urlopu - opieki nad dzieckiem (Art. 188 Kodeksu pracy)"},
    {rdUrlopDodatkowy, u"urlopu dodatkowego"},
    {rdUrlopWypChor, u"urlopu na żądanie (Art. 167 2 Kodeksu pracy)"},
    {rdUrlopSzkoleniowy, u"urlopu szkoleniowego"},
};

QString requestedLeave(int kind) {
    for (const auto &[requested, name] : requestedLeaves)
        if (requested == kind)
            return name.toString();
    return {};
}

void fillLeaveRequest(BuiltInDocument &document) {
    const TDataSet &leave = *dtmTabele->tblKartUrl;
    const int minutesLeft = leave[u"POZOSTALO_GODZ"].AsInteger();
    document.set(u"#RodzajUrlopu#", requestedLeave(leave[u"R_DNIA"].AsInteger()));
    document.set(u"#DniRobocze#", QString::number(leave[u"IL_DNI"].AsInteger()));
    document.set(u"#GodzRobocze#", Lib::IntToHoursStr(leave[u"IL_GODZ"].AsInteger(), 60));
    document.set(u"#DniPozostalo#", MinTo8DaysEx(minutesLeft, false, false, leave[u"OD"].AsDateTime()));
    document.set(u"#GodzPozostalo#", QString::number(minutesLeft / 60));
    document.setDate(u"#DataOd#", leave[u"OD"].AsDateTime());
    document.setDate(u"#DataDo#", leave[u"DO"].AsDateTime());
    setPlaceOfWork(document);
}

const DocumentContent::Registration leaveRequest{{
    .document = 41,
    .tags = withPlaceOfWork({{u"#RodzajUrlopu#"},
                             {u"#DniRobocze#"},
                             {u"#GodzRobocze#"},
                             {u"#DniPozostalo#"},
                             {u"#GodzPozostalo#"},
                             {u"#DataOd#"},
                             {u"#DataDo#"}}),
    .prepare = [](BuiltInDocument &) { openWithMasters(*dtmTabele->tblKartUrl); },
    .fill = fillLeaveRequest,
}};
const DocumentContent::Registration unpaidLeaveRequest{{.document = 42}};

} // namespace
