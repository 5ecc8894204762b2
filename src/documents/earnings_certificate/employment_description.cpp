#include "documents/earnings_certificate/employment_description.h"

#include "documents/engine/html.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "hr/registers/approval_stamp.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "tables/rado_statements.h"

using namespace Qt::StringLiterals;

namespace {

const QString inThePeriod = u" w zadanym okresie"_s;
constexpr TDateTime endOfTime = 1'000'000;

void addPeriods(std::vector<WorkPeriod> &periods, RADOTable &contracts) {
    for (const auto &contract : DetailRows(contracts, byConclusion))
        periods.push_back({contract[u"Data_rozpoczecia_pracy"].toDateTime(),
                           contract[u"Data_zakonczenia_pracy"].toDateTime()});
}

Employed underContracts(WorkPeriod asked) {
    std::vector<WorkPeriod> periods;
    addPeriods(periods, *PDM->UmPracaT);
    return employedUnderContracts(periods, asked, MainVar::mainCurDate);
}

Employed underCivilContracts(TDateTime begunBy) {
    std::vector<WorkPeriod> periods;
    for (RADOTable *contracts : {PDM->UmZlecT, PDM->UmDzieloT, PDM->UmOrgT})
        addPeriods(periods, *contracts);
    return employedUnderCivilContracts(periods, begunBy, MainVar::mainCurDate);
}

// --- The employer for whom an agency's worker works: his branch or department

// The units to which he belonged on that day, if that has changed since.
QString HistoriaDzialu(QStringView FieldName, TDateTime day) {
    const auto units = ParseSQL(
        u"SELECT d.[P_Nazwa] FROM FIELDHIST f JOIN DZIAL d ON f.[Value]=CONVERT(varchar(12),d.[X_I]) "
        "WHERE f.[X_TableName]='HISTORIA' AND f.[X_FieldName]=:Field AND f.[X_IRec]=:Employment "
        "AND (f.[Od] IS NULL OR f.[Od]<=:Day) AND (f.[Do] IS NULL OR :Day<=f.[Do])"_s,
        {{u"Field"_s, FieldName.toString()},
         {u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()},
         {u"Day"_s, Variant::dateTime(day)}},
        false, rado::statementTimeout);
    QString names;
    for (; !units->Eof(); units->Next())
        if (const QString name = units->Fields().front()->AsString().trimmed(); !name.isEmpty())
            names += html(name) + u"<br>"_s;
    return names;
}

QString unitOfEmployment(RADOTable &units, QStringView link, TDateTime day) {
    const Variant unit = PDM->ZatrT->FieldByName(link).Value();
    const QString name = units.Lookup(u"X_I"_s, unit, u"P_Nazwa"_s).toString().trimmed();
    return name.isEmpty() ? name : HistoriaDzialu(link, day) + html(name);
}

QString userEmployer(TDateTime day) {
    const QString branch =
        MainVar::mainExDzial ? unitOfEmployment(*BDM->LkOddzialT, u"X_IOddzial", day) : QString();
    return branch.isEmpty() ? unitOfEmployment(*PDM->LkDzialT, u"X_IDzial", day) : branch;
}

} // namespace

EmploymentSentence GetOpisZatrudnienia(TDateTime PeriodStart, TDateTime PeriodEnd) {
    return employmentSentence(underContracts({PeriodStart, PeriodEnd}), underCivilContracts(PeriodEnd),
                              PDM->PlecPracownika(), inThePeriod);
}

EmploymentDescription GetOpisZatrudnieniaZDzialem(std::optional<TDateTime> PeriodEnd) {
    const TDateTime today = MainVar::mainCurDate, end = PeriodEnd.value_or(endOfTime);
    const Employed underContract = underContracts({today, today});
    EmploymentDescription description{employmentSentence(underContract, underCivilContracts(end),
                                                         PDM->PlecPracownika(),
                                                         PeriodEnd ? inThePeriod : QString())
                                          .text};
    if (underContract == Employed::never && PDM->isAgencyWorker())
        description.userEmployer = TagText::markup(userEmployer(end));
    return description;
}
