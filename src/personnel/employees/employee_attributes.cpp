#include "personnel/employees/employee_attributes.h"

#include "foundation/dates/calendar_dates.h"
#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "main/firms/birth_dates.h"
#include "personnel/personal_data/person_rows.h"
#include "personnel/personnel_module.h"
#include "tables/table_walk.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int sexOfMan = 1;
constexpr int retirementAgeOfWomen = 60, retirementAgeOfMen = 65;

TDateTime birthOfEmployee() {
    TDateTime birth = 0;
    withRowsOfEmployee([&] { birth = PDM->PracDaneT[u"Data_urodzenia"].AsDateTime(); });
    return birth;
}

} // namespace

int EmployeeAttributes::WiekPracownika(TDateTime ADate, int Mode, bool Mode2) const {
    const TDateTime birth = birthOfEmployee();
    return ADate < birth ? 0 : ageOn(ADate, Mode2 && Mode != 2 ? birth - 1 : birth, Mode);
}

int EmployeeAttributes::WiekPracownika2(TDateTime ADate, int Mode, bool Mode2) const {
    const TDateTime birth = birthOfEmployee();
    if (Mode != 1 || ADate < birth)
        return WiekPracownika(ADate, Mode, Mode2);
    const DateParts day = decodeDate(ADate), born = decodeDate(Mode2 ? birth - 1 : birth);
    return day.year - born.year + (day.month > born.month ? 1 : 0);
}

bool EmployeeAttributes::PlecPracownika() {
    if (PracownikT[u"X_I"].IsNull())
        return false;
    PlecQ->Parameters.ParamByName(u"IPracownik").Value = PracownikT[u"X_I"].Value();
    if (PlecQ->Active()) {
        PlecQ->Requery();
    } else {
        PlecQ->SetConnection(MainVar::mainDaneXConnection);
        PlecQ->Open();
    }
    return PlecQ->FieldByName(u"Plec").AsInteger() == sexOfMan;
}

int EmployeeAttributes::GetStopienNiepelnospr(TDateTime RDataOd, TDateTime RDataDo) const {
    RADOTable &decisions = *BDM->NiepelnosprawnoscT;
    const TableWalk walk(decisions, {.order = u"X_IPracownik;Okres_od;X_I"_s});
    for (decisions.First(); !decisions.Eof(); decisions.Next())
        if (CommonPeriods(decisions[u"Okres_od"].AsDateTime(), decisions[u"Okres_do"].AsDateTime(), RDataOd,
                          RDataDo))
            return decisions[u"Stopien_niepelnosprawn"].AsInteger();
    return 0;
}

bool EmployeeAttributes::UlgaDlaEmerytow(TDateTime AData) const {
    const int age = PracDaneT[u"Plec"].AsInteger() == sexOfMan ? retirementAgeOfMen : retirementAgeOfWomen;
    if (addMonths(PracDaneT[u"Data_urodzenia"].AsDateTime(), age * 12) > AData)
        return false;
    const TableWalk walk(*EmeryturyT, {.order = u"X_IPracownik;Data_emerytury_renty_OD"_s});
    for (EmeryturyT->First(); !EmeryturyT->Eof(); EmeryturyT->Next())
        if (DateInPeriod(AData, EmeryturyT[u"Data_emerytury_renty_OD"].AsDateTime(),
                         EmeryturyT[u"Data_emerytury_renty_DO"].AsDateTime()))
            return EmeryturyT[u"Rezygnacja"].AsBoolean();
    return false;
}
