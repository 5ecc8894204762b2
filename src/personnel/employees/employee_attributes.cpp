#include "personnel/employees/employee_attributes.h"

#include "foundation/dates/calendar_dates.h"
#include "hr/administration_module.h"
#include "main/firms/birth_dates.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int sexOfMan = 1;
constexpr int retirementAgeOfWomen = 60, retirementAgeOfMen = 65;

// Also where that register is hidden from the user, filtered by the host or shows a candidate.
Variant ofPerson(QStringView column) {
    const DetailRows person(*PDM->PracDaneT, u"X_I"_s, PDM->PracownikT[u"X_I"].AsInteger());
    return person.empty() ? Variant() : person.back().valueByName(column);
}

TDateTime birthOfEmployee() { return ofPerson(u"Data_urodzenia").toDateTime(); }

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

bool EmployeeAttributes::PlecPracownika() const { return ofPerson(u"Plec").toInt() == sexOfMan; }

int EmployeeAttributes::GetStopienNiepelnospr(TDateTime RDataOd, TDateTime RDataDo) const {
    for (const auto &decision : DetailRows(*BDM->NiepelnosprawnoscT, u"Okres_od, X_I"_s))
        if (CommonPeriods(decision[u"Okres_od"].toDateTime(), decision[u"Okres_do"].toDateTime(), RDataOd,
                          RDataDo))
            return decision[u"Stopien_niepelnosprawn"].toInt();
    return 0;
}

bool EmployeeAttributes::UlgaDlaEmerytow(TDateTime AData) const {
    const int age = PlecPracownika() ? retirementAgeOfMen : retirementAgeOfWomen;
    if (addMonths(birthOfEmployee(), age * 12) > AData)
        return false;
    for (const auto &pension : DetailRows(*EmeryturyT, u"Data_emerytury_renty_OD, X_I"_s))
        if (DateInPeriod(AData, pension[u"Data_emerytury_renty_OD"].toDateTime(),
                         pension[u"Data_emerytury_renty_DO"].toDateTime()))
            return pension[u"Rezygnacja"].toBool();
    return false;
}
