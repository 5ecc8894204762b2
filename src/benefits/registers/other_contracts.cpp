#include "benefits/registers/other_contracts.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "personnel/seniority/date_pair.h"
#include "personnel/seniority/periods.h"
#include "platform/system/format_date.h"
#include "tables/description/field_rules.h"
#include "tables/new_row.h"
#include "tables/typed_in.h"

using namespace Qt::StringLiterals;

namespace {

// An internship lasts three months at most.
constexpr int longestInternship = 92;
TDateTime endOfInternship(TDateTime start) { return addMonths(start, 3) - 1; }
TDateTime startOfInternship(TDateTime end) { return addMonths(end, -3) + 1; }

enum NoticePeriod { byDay, byWeek };

void setDate(TField &field, TDateTime date) { setWhenOther(field, dateOrNull(date)); }

// The dates of the employment follow from its contracts.
void passOnDatesOf(RADOTable &contracts) {
    contracts.AfterPost = contracts.AfterDelete = [](TDataSet &) { PDM->contractDatesChanged(); };
}

} // namespace

OtherContracts::OtherContracts() {
    bindInternships();
    bindInternshipDates();
    bindCooperation();
}

void OtherContracts::bindInternships() {
    PraktAbsT->BeforeInsert = [this](TDataSet &) { PDM->CheckMaster(*PraktAbsT); };
    PraktAbsT->OnNewRecord =
        newRow({.usually = [](TDataSet &internship) { internship[u"Kwota"].SetAsCurrency({}); },
                .always =
                    [this](TDataSet &) {
                        PraktAbsT[u"X_IPracownik"].SetValue(PDM->PracownikT[u"X_I"].Value());
                        PraktAbsT[u"Data_zawarcia_umowy"].SetAsDateTime(MainVar::mainCurDate);
                    }});
    PraktAbsT->OnCalcFields = [this](TDataSet &) {
        const TField &from = PraktAbsT[u"Data_rozpoczecia_pracy"], &to = PraktAbsT[u"Data_zakonczenia_pracy"];
        PraktAbsT[u"OkresOd"].SetValue(from.Value());
        PraktAbsT[u"OkresDo"].SetValue(to.Value());
        PraktAbsT[u"Okres"].SetAsInteger(
            from.IsNull() || to.IsNull() ? 0 : coCountOkres(from.AsDateTime(), to.AsDateTime()).toColumn());
    };
    showAsPeriod(PraktAbsT[u"Okres"]);
    passOnDatesOf(*PraktAbsT);
}

// Each rule writes only what differs, as they call each other. Days that are typed in stay in whatever order
// they are set.
void OtherContracts::bindInternshipDates() {
    TField &concluded = PraktAbsT[u"Data_zawarcia_umowy"], &start = PraktAbsT[u"Data_rozpoczecia_pracy"],
           &end = PraktAbsT[u"Data_zakonczenia_pracy"], &notice = PraktAbsT[u"Data_wypow_um"],
           &period = PraktAbsT[u"Okres_wypow_um"];
    const auto isNew = [this] { return PraktAbsT->State() == TDataSetState::Insert; };
    concluded.OnChange = [&, isNew](TField &) {
        const bool keepsEnd = wasTypedIn(end) && end.AsDateTime() >= concluded.AsDateTime(),
                   movesStart = !wasTypedIn(start) && concluded.AsDateTime() > start.AsDateTime();
        if (movesStart)
            setDate(start, concluded.AsDateTime());
        if (!start.IsNull() && !keepsEnd && (movesStart || isNew()))
            setDate(end, endOfInternship(start.AsDateTime()));
    };
    start.OnChange = [&, isNew](TField &) {
        noteChange(start);
        const bool endFollows = isNew() && !wasTypedIn(end);
        if (!start.IsNull() &&
            (end.IsNull() || endFollows || end.AsDateTime() - start.AsDateTime() > longestInternship))
            setDate(end, endOfInternship(start.AsDateTime()));
        DataOdChange(start, end.FieldName);
    };
    end.OnValidate = [&](TField &) {
        if (!end.IsNull() && end.AsDateTime() < concluded.AsDateTime())
            throw Exception(
                u"Data zakończenia praktyki nie może być wcześniejsza od daty zawarcia umowy (%1)"_s.arg(
                    dateToStr(concluded.AsDateTime())));
    };
    end.OnChange = [&](TField &) {
        noteChange(end);
        if (!end.IsNull() && end.AsDateTime() - start.AsDateTime() > longestInternship)
            setDate(start, startOfInternship(end.AsDateTime()));
        DataDoChange(end, start.FieldName);
    };
    notice.OnValidate = [&](TField &) {
        const TDateTime day = notice.AsDateTime();
        if (day != 0 && day < start.AsDateTime() && end.AsDateTime() >= day)
            throw Exception(
                u"Data wypowiedzenia praktyki nie mieści się w okresie jej odbywania (%1 - %2)"_s.arg(
                    dateToStr(start.AsDateTime()), dateToStr(end.AsDateTime())));
    };
    notice.OnChange = [&, this](TField &) {
        setWhenOther(period, notice.AsDateTime() != 0 ? Variant(byDay) : Variant());
        if (!wasTypedIn(end))
            endInternshipByNotice();
    };
    period.OnChange = [&, this](TField &) {
        if (isTypedIn(*PraktAbsT) || !wasTypedIn(end))
            endInternshipByNotice();
    };
}

void OtherContracts::endInternshipByNotice() {
    const TDateTime notice = PraktAbsT[u"Data_wypow_um"].AsDateTime();
    const TField &period = PraktAbsT[u"Okres_wypow_um"];
    if (notice == 0 || period.IsNull())
        return;
    constexpr int week = 7;
    setDate(PraktAbsT[u"Data_zakonczenia_pracy"], period.AsInteger() == byWeek ? notice + week : notice);
}

void OtherContracts::bindCooperation() {
    UmowaWspolpracyT->BeforeOpen = [this](TDataSet &) {
        try {
            UmowaWspolpracyT->CreateTable(false);
        } catch (const Exception &) {
            // It opens with what there is.
        }
    };
    UmowaWspolpracyT->BeforeInsert = [this](TDataSet &) { PDM->CheckMaster(*UmowaWspolpracyT); };
    UmowaWspolpracyT->OnNewRecord = [this](TDataSet &) {
        UmowaWspolpracyT[u"X_IPracownik"].SetValue(PDM->PracownikT[u"X_I"].Value());
        UmowaWspolpracyT[u"Data_Zawarcia_Umowy"].SetAsDateTime(MainVar::mainCurDate);
    };
    UmowaWspolpracyT->BeforePost = [this](TDataSet &) {
        ValidateDateFromTo(UmowaWspolpracyT[u"Data_rozpoczecia_pracy"].AsDateTime(),
                           UmowaWspolpracyT[u"Data_zakonczenia_pracy"].AsDateTime());
    };
    passOnDatesOf(*UmowaWspolpracyT);
}
