#include "personnel/employments/employment_options.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "main/firms/current_firm.h"
#include "tables/column_rights.h"

using namespace Qt::StringLiterals;

namespace {

// None when the unit is unknown or leaves its settings to the next level.
std::optional<bool> ownOptionOf(RADOTable &units, int unit, QStringView option) {
    if (unit == 0)
        return std::nullopt;
    if (units.Locate(u"X_I"_s, unit))
        return units[u"Indywidualne"].AsBoolean() ? std::optional(units.FieldByName(option).AsBoolean())
                                                  : std::nullopt;
    TDataSet &hiddenToo = units; // a host's filter may hide it
    if (units.Filtered() && hiddenToo.Lookup(u"X_I"_s, unit, u"Indywidualne"_s).toBool())
        return hiddenToo.Lookup(u"X_I"_s, unit, option.toString()).toBool();
    return std::nullopt;
}

} // namespace

bool EmploymentOptions::GetZatrIndParams(QStringView FN) { return optionAt(*ZatrT, FN); }

bool EmploymentOptions::GetPracIndParams(QStringView FN) { return optionAt(*PracownikT, FN); }

bool EmploymentOptions::optionAt(const TDataSet &place, QStringView option) {
    std::optional<bool> value;
    if (MainVar::mainExDzial)
        value = ownOptionOf(*BDM->LkZespolT, place[u"X_IZespol"].AsInteger(), option);
    if (!value)
        value = ownOptionOf(*LkDzialT, place[u"X_IDzial"].AsInteger(), option);
    if (!value && MainVar::mainExDzial)
        value = ownOptionOf(*BDM->LkOddzialT, place[u"X_IOddzial"].AsInteger(), option);
    return value ? *value : currentFirmValue(option).toBool();
}

QString EmploymentOptions::GetZatrDzial() const {
    const auto unit = [this](QStringView level) {
        return asUserMaySee(ZatrT->FieldByName(level)).toHtmlEscaped();
    };
    return MainVar::mainExDzial ? u"%1<br>%2<br>%3"_s.arg(unit(u"Oddzial"), unit(u"Dzial"), unit(u"Zespol"))
                                : unit(u"Dzial");
}
