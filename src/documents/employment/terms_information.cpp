// What an employer tells a new employee of the terms of his contract: one with work regulations, or one
// without, who also tells what would stand there.

#include "documents/contracts/contract_document.h"
#include "documents/contracts/contract_wording.h"
#include "documents/employment/notice_outlook.h"
#include "foundation/main_var.h"
#include "foundation/my_lib_text.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/period_length.h"
#include "platform/system/format_date.h"
#include "tables/row_by_key.h"
#include "worktime/calendars/durations.h"
#include "worktime/calendars/night_hours.h"
#include "worktime/leave/limit_rows.h"
#include "worktime/leave/stored_leave.h"
#include "worktime/work_context.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr int withRegulations = 36, withoutRegulations = 72;

TagText bold(const QString &text) { return TagText::markup(u"<b>%1</b>"_s.arg(text)); }

// --- Working time

// Of a calendar, in hours.
struct Norms {
    double day = 0; // as it is worked
    double daily = 0, weekly = 0;
};

Norms normsOf(int calendar) {
    const auto row = rowByKey(
        u"SELECT [DZIEN], [DobowaNormaCzPr], [TygodniowaNormaCzPr] FROM KALENDAR WITH (NOLOCK)"_s, calendar);
    return {(*row)[u"DZIEN"].AsFloat(), (*row)[u"DobowaNormaCzPr"].AsFloat(),
            (*row)[u"TygodniowaNormaCzPr"].AsFloat()};
}

QString hoursText(double hours) { return Duration::of(minutesOfHours(hours), 0).longText(); }

void setWorkingTime(BuiltInDocument &document, const TDataSet &contract, const Norms &norms) {
    const WorkingTime time = workingTimeOf(contract);
    const bool isLonger = document.Ide == withoutRegulations;
    const QStringView verb = isLonger ? u"wynosi:" : u"wynosi";
    const QString lead = isLonger ? u"Obowiązująca "_s : QString();
    const auto set = [&](QStringView tag, const QString &text) { document.set(tag, TagText::markup(text)); };
    set(u"#WymiarCzasuPracy#", workingTimeNorm(time, minutesOfHours(norms.day), verb));
    set(u"#WymiarCzasuPracy_2#",
        time.denominator == 0
            ? QString()
            : normOfWork(u"tygodniowa", hoursText(time.numerator / time.denominator * norms.weekly), verb));
    set(u"#NormaDobowa#", lead + normOfWork(u"dobowa", hoursText(norms.daily), verb));
    set(u"#NormaTygodniowa#", lead + normOfWork(u"tygodniowa", hoursText(norms.weekly), verb));
}

// --- Leave

// A card that doesn't reach that year yet, as before January's raise, has no limit: what the year earns then.
std::vector<LimitRow> limitsFor(int employment, int year) {
    const WholeDays starts = daysOfYear(year);
    std::vector<LimitRow> limits;
    for (const TDataSet &limit :
         selectRows(u"SELECT [KOREKTA], [LIMIT_GODZ], [MOD], [WYJ] FROM KART_URL WITH (NOLOCK) "
                    u"WHERE [X_I_HISTORII]=:Employment AND [R_DNIA]=:Kind AND [L]=1 AND [ANULUJ]=0 "
                    u"AND [OD]>=:First AND [OD]<:After ORDER BY [OD], [X_I]"_s,
                    {{u"Employment"_s, employment},
                     {u"Kind"_s, int(rdUrlopWypoczynkowy)},
                     {u"First"_s, Variant::dateTime(starts.from)},
                     {u"After"_s, Variant::dateTime(starts.to + 1)}}))
        limits.push_back({.row = {.limit = {.minutes = limit[u"LIMIT_GODZ"].AsInteger()},
                                  .corrected = limit[u"KOREKTA"].AsBoolean(),
                                  .dayHours = limit[u"MOD"].AsFloat()},
                          .explanation = limit[u"WYJ"].AsString()});
    return limits.empty() && employment == worktime::employment() ? limitsOfYear(year, rdUrlopWypoczynkowy)
                                                                  : limits;
}

void setLeave(BuiltInDocument &document, int employment, int year) {
    double days = 0;
    for (const auto &[limit, explanation] : limitsFor(employment, year)) {
        if (!limit.corrected) {
            const QString afterNextYear = GetListValue(explanation, u"LNZ"_s);
            document.set(u"#UrlopLimit#",
                         afterNextYear.isEmpty() ? GetListValue(explanation, u"LRZ"_s) : afterNextYear);
            document.set(u"#UrlopMies#", GetListValue(explanation, u"WA"_s));
        }
        if (const double minutesOfDay = limit.dayHours * 60; minutesOfDay != 0)
            days += limit.limit.minutes / minutesOfDay;
    }
    document.set(u"#Urlop#", bold(leaveDaysText(int(std::lrint(days)))));
}

// --- Notice

// With the firm, and with employers whose certificate of work it continues. An employment without a start has
// no contract of employment, maybe a mandate. Of jobs side by side each day counts once.
std::vector<TOkres> serviceBefore(TDateTime begin, int employee, int employment) {
    std::vector<TOkres> lengths;
    TDateTime counted = 0;
    for (const auto &each : DetailRows::fromServer(*BDM->HistZatrT, u"Od"_s, employee)) {
        const bool counts =
            !each[u"Od"].isNull() && each[u"X_I"].toInt() != employment &&
            (each[u"Wspolne_swiadectwo_pracy"].toBool() || !each[u"AzNazwa"].toString().isEmpty());
        const TDateTime from = std::max(each[u"Od"].toDateTime(), counted + 1),
                        to = each[u"Do"].isNull() ? begin - 1 : std::min(each[u"Do"].toDateTime(), begin - 1);
        if (counts && from <= to) {
            lengths.push_back(coCountOkres(from, to));
            counted = to;
        }
    }
    return lengths;
}

void setNotice(BuiltInDocument &document, const TDataSet &contract, const TDataSet &employment) {
    const QString text =
        noticeOutlook({.contractKind = contract.IsEmpty() ? -1 : contract[u"Rodzaj_umowy"].AsInteger(),
                       .workFrom = contract[u"Data_rozpoczecia_pracy"].AsDateTime(),
                       .workTo = contract[u"Data_zakonczenia_pracy"].AsDateTime(),
                       .employedSince = employment[u"Od"].AsDateTime(),
                       .earlierService = serviceBefore(employment[u"Od"].AsDateTime(),
                                                       contract[u"X_IPracownik"].AsInteger(),
                                                       contract[u"X_IAktZatrudnienie"].AsInteger())},
                      MainVar::mainCurDate);
    document.set(u"#Wypowiedzenie_2#", text);
    const QStringView lead =
        document.Ide == withRegulations ? u"okres wypowiedzenia umowy o pracę wynosi " : u"";
    document.set(u"#Wypowiedzenie#",
                 text.isEmpty() ? TagText() : TagText::markup(u"%1<b>%2</b>"_s.arg(lead, text)));
}

// --- Night

void setNight(BuiltInDocument &document, const TDataSet &employment) {
    NightHours night;
    if (DM->FirmT[u"ECP"].AsBoolean()) {
        const NightHours ofBranch = nightOfBranch(employment[u"X_IOddzial"].AsInteger());
        const NightHours ofCalendar =
            nightOfCalendar(employment[u"X_IKalendarz"].AsInteger(), decodeDate(MainVar::mainCurDate).year);
        if (ofBranch.exist())
            night = ofBranch;
        else if (ofCalendar.from > 0 && ofCalendar.to > 0)
            night = ofCalendar;
    }
    const auto time = [](TDateTime moment) { return formatDateTime(u"hh:nn", moment); };
    document.set(u"#PoraNocna#", night.exist() ? bold(u"od %1 do %2"_s.arg(time(night.from), time(night.to)))
                                               : TagText(QString(36, u'.'))); // to be filled in by hand
}

// --- The documents

void fillInformation(BuiltInDocument &document) {
    const RADOTable &contract = *PDM->UmPracaT;
    // The contract's own, whichever the host has chosen since.
    const auto employment =
        rowByKey(u"SELECT [Od], [X_IKalendarz], [X_IOddzial] FROM HISTORIA WITH (NOLOCK)"_s,
                 contract[u"X_IAktZatrudnienie"].AsInteger());
    document.set(u"#TytułDokumentu#",
                 document.Ide == withRegulations
                     ? TagText::markup(u"Podstawowa Informacja określona w art.29§3 Kodeksu pracy u "
                                       u"pracodawcy <br> posiadającego regulamin pracy"_s)
                     : TagText(u"Informacja o warunkach zatrudnienia i uprawnieniach pracowniczych"_s),
                 {});
    setWorkingTime(document, contract, normsOf((*employment)[u"X_IKalendarz"].AsInteger()));
    setLeave(document, contract[u"X_IAktZatrudnienie"].AsInteger(),
             decodeDate(contract[u"OkresOd"].AsDateTime()).year);
    setNotice(document, contract, *employment);
    if (document.Ide == withoutRegulations)
        setNight(document, *employment);
    setEmployeesForms(document);
    document.set(u"#Stanowisko#", DM->FirmT[u"StanOnly"].AsBoolean()
                                      ? contract[u"Stanowisko"].AsString()
                                      : contract[u"Rodzaj_pracy_stanowisko"].AsString());
}

std::vector<DocumentContent::Tag> informationTags(std::initializer_list<DocumentContent::Tag> more = {}) {
    std::vector<DocumentContent::Tag> tags = {{u"#Okres#", u"Rodzaj umowy"},
                                              {u"#WymiarCzasuPracy#"},
                                              {u"#WymiarCzasuPracy_2#"},
                                              {u"#NormaDobowa#"},
                                              {u"#NormaTygodniowa#"},
                                              {u"#Urlop#"},
                                              {u"#Stanowisko#"},
                                              {u"#Wypowiedzenie#"},
                                              {u"#Wypowiedzenie_2#"},
                                              {u"#Zapoznalem#"},
                                              {u"#Zatrudnionym#"},
                                              {u"#UrlopLimit#"},
                                              {u"#UrlopMies#"}};
    tags.insert(tags.end(), more);
    return tags;
}

const DocumentContent::Registration withRegulationsInformation{{
    .document = withRegulations,
    .tags = informationTags(),
    .prepare = [](BuiltInDocument &) { goToEmployeeOf(*PDM->UmPracaT); },
    .fill = fillInformation,
}};
const DocumentContent::Registration withoutRegulationsInformation{{
    .document = withoutRegulations,
    .tags = informationTags({{u"#PoraNocna#"}}),
    .prepare = [](BuiltInDocument &) { goToEmployeeOf(*PDM->UmPracaT); },
    .fill = fillInformation,
}};

} // namespace
