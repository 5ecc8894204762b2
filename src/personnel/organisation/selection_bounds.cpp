/*
 * Turns the names chosen as limits into order numbers, and fills the lists from which such names
 * are chosen. NazwyDzialowToInt stores the numbers in the public fields, and rangesInForce builds
 * from them the ranges against which people are tested. The fields are shared state: they start as
 * 0 to 0 and keep the values of the latest call, so the names must be converted before the ranges
 * are asked for.
 */
#include "personnel/organisation/selection_bounds.h"

#include "foundation/main_var.h"
#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/organisation/unit_names.h"

using namespace Qt::StringLiterals;

namespace {

// An empty name gives 0 below and OrderRange::unbounded above, so an empty from with a to whose
// X_J is 7 gives 0 to 7. A name that isn't found gives 1 to 0, a range that holds no number.
std::pair<int, int> boundsOfNames(RADOTable &table, const QString &from, const QString &to,
                                  const QString &nameColumn = u"Nazwa"_s) {
    const auto numberOf = [&](const QString &name, int withoutName) {
        return name.isEmpty() ? Variant(withoutName) : valueOfNamedRow(table, nameColumn, name, u"X_J"_s);
    };
    const Variant lower = numberOf(from, 0), upper = numberOf(to, OrderRange::unbounded);
    return lower.isNull() || upper.isNull() ? std::pair(1, 0) : std::pair(lower.toInt(), upper.toInt());
}

int groupOfName(const QString &name) {
    if (name.isEmpty())
        return 0;
    // A name that isn't found must not become 0, which is the answer for no name; it gets the
    // largest int instead, so that it doesn't lift the restriction.
    const Variant ide = valueOfNamedRow(*BDM->GrupaT, u"Nazwa"_s, name, u"X_I"_s);
    return ide.isNull() ? std::numeric_limits<int>::max() : ide.toInt();
}

QStringList unitChoices(RADOTable &units, const QString &settingsSection, bool addEmpty) {
    // Read afresh, so that units added or renamed since the last reading are in the list.
    units.Requery();
    return choicesFrom(units, u"Nazwa", addEmpty, DM->ReadUserIniBool(settingsSection, u"Aktywne"_s, false));
}

} // namespace

void SelectionBounds::NazwyDzialowToInt(const QString &OdOddzialu, const QString &DoOddzialu,
                                        const QString &OdDzialu, const QString &DoDzialu,
                                        const QString &OdZespolu, const QString &DoZespolu,
                                        const QString &Grupa, const QString &OdPracodawcy,
                                        const QString &DoPracodawcy, const QString &OdJednostki,
                                        const QString &DoJednostki) {
    std::tie(JOdOddzialu, JDoOddzialu) = boundsOfNames(*BDM->OddzialT, OdOddzialu, DoOddzialu);
    std::tie(JOdDzialu, JDoDzialu) = boundsOfNames(*DzialT, OdDzialu, DoDzialu);
    std::tie(JOdZespolu, JDoZespolu) = boundsOfNames(*BDM->ZespolT, OdZespolu, DoZespolu);
    std::tie(JOdJednostki, JDoJednostki) = boundsOfNames(*BDM->JednostkaT, OdJednostki, DoJednostki);
    std::tie(JOdPracodawcy, JDoPracodawcy) =
        boundsOfNames(*BDM->LkPracodawcyT, OdPracodawcy, DoPracodawcy, u"Pracodawca"_s);
    IGrupy = groupOfName(Grupa);
}

UnitRanges SelectionBounds::rangesInForce() const {
    // Levels that are switched off keep the defaults of UnitRanges, even if NazwyDzialowToInt has
    // stored numbers for them. Departments and the group are always taken over.
    UnitRanges ranges = {.departments = {JOdDzialu, JDoDzialu}, .group = IGrupy};
    if (MainVar::mainExDzial) {
        ranges.branches = {JOdOddzialu, JDoOddzialu};
        ranges.teams = {JOdZespolu, JDoZespolu};
        ranges.units = {JOdJednostki, JDoJednostki};
    }
    if (MainVar::mainPracodawcy)
        ranges.employers = {JOdPracodawcy, JDoPracodawcy};
    return ranges;
}

void SelectionBounds::FillOddzialOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const {
    D1 = D2 = unitChoices(*BDM->LkOddzialT, u"OddzialF"_s, AddEmpty);
}

void SelectionBounds::FillDzialOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const {
    D1 = D2 = unitChoices(*LkDzialT, u"DzialF"_s, AddEmpty);
}

void SelectionBounds::FillZespolOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const {
    D1 = D2 = unitChoices(*BDM->LkZespolT, u"ZespolF"_s, AddEmpty);
}

void SelectionBounds::FillJednostkaOdDo(QStringList &D1, QStringList &D2, bool AddEmpty) const {
    D1 = D2 = unitChoices(*BDM->LkJednostkaT, u"JednostkaF"_s, AddEmpty);
}

void SelectionBounds::FillPracodawcaOdDo(QStringList &D1, QStringList *D2, bool AddEmpty) const {
    BDM->LkPracodawcyT->Requery();
    D1 = choicesFrom(*BDM->LkPracodawcyT, u"Pracodawca", AddEmpty);
    // D2 may be null, for a caller that needs a single list.
    if (D2)
        *D2 = D1;
}

void SelectionBounds::FillGrupa(QStringList &D, bool AddEmpty) const {
    D = choicesFrom(*BDM->GrupaT, u"Nazwa", AddEmpty);
}
