#pragma once

#include "personnel/personnel_components.h"

namespace ContractItem {
constexpr int employeeKind = -8, jobParameter1 = -101;
}

enum umzldzOps { umzldzDobrowChor = 5, umzldzUmWSiedzibie = 6, umzldzProgKoszt = 14 };
enum umorOps { umorNalSklZus = 3, umorNalKasaChor = 4, umorPowolanie = 6 };

// What the interpreter asks about contracts and registrations.
// Not built yet: each answers that there is nothing.
class PayAnswers : public virtual PersonnelComponents {
public:
    void ResetSklBuffer() {}
    double SkladnikZDanDoNalicz(int /*ISkladnik*/, int /*IZatrudnienie*/, TDateTime /*OdDaty*/,
                                TDateTime /*DoDaty*/) {
        return 0;
    }
    Money compEtat(const QString & /*FieldName*/, TDateTime /*DataOd*/, TDateTime /*DataDo*/,
                   bool /*CurrentUmowa*/) {
        return {};
    }
    Variant compUmZlec(umzldzOps, Money /*NewKwota*/, TDateTime /*DataWOd*/, TDateTime /*DataWDo*/) {
        return 0;
    }
    Variant compUmDzielo(umzldzOps, Money /*NewKwota*/) { return 0; }
    Variant compUmOrgStan(umorOps) { return 0; }
    QString ZUSTGetLKU(TDateTime /*DataOd*/, TDateTime /*DataDo*/) { return {}; }
    bool ZUSTWasRegistered() { return false; }
};
