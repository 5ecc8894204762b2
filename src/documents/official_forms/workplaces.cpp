/*
 * Finds the employers and addresses to print for the current employment. The unit assigned now is
 * looked up first, then the history of the same field is read for entries valid today, and units
 * without an employer's name are passed over. Both queries select the same columns, so one
 * function turns their rows into workplaces.
 */
#include "documents/official_forms/workplaces.h"

#include "foundation/main_var.h"
#include "personnel/personnel_module.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <optional>

using namespace Qt::StringLiterals;

QString UnitAddress::text() const {
    // A place without streets is named by its town, and the house number then follows the town.
    QString address = street.isEmpty() ? town : street;
    if (address.isEmpty())
        return {};
    // Each number is added only if present, so a missing flat leaves no stray space.
    for (const QString &number : {house, flat})
        if (!number.isEmpty())
            address += u' ' + number;
    // The postcode needs a place beside it: the post office, or else the town. With no street or
    // post, town Lipowo, house 7 and postcode 12-345 the result is "Lipowo 7, 12-345 Lipowo".
    if (const QString &place = post.isEmpty() ? town : post; !postcode.isEmpty() && !place.isEmpty())
        address += u", %1 %2"_s.arg(postcode, place);
    return address;
}

namespace {

// The prefix D obliges every query that uses these columns to give DZIAL that alias. The names
// must also match those read in workplaceIn.
const QString unitColumns = u"D.[P_Nazwa], D.[Ulica], D.[Nr_domu], D.[Nr_lokalu], D.[Kod_pocztowy], "
                            "D.[Poczta], D.[Miejscowosc]"_s;

// A unit without an employer's name has no place on forms.
Workplace workplaceIn(const TDataSet &unit) {
    const auto textOf = [](const TField &field) { return field.AsString().trimmed(); };
    const QString employer = textOf(unit[u"P_Nazwa"]);
    if (employer.isEmpty())
        return {};
    const UnitAddress address = {.street = textOf(unit[u"Ulica"]),
                                 .house = textOf(unit[u"Nr_domu"]),
                                 .flat = textOf(unit[u"Nr_lokalu"]),
                                 .postcode = textOf(unit[u"Kod_pocztowy"]),
                                 .post = textOf(unit[u"Poczta"]),
                                 .town = textOf(unit[u"Miejscowosc"])};
    return {employer, address.text()};
}

// No value means that the unit doesn't exist. A unit that exists but names no employer gives a
// Workplace with empty texts, and ofEmployment treats the two cases differently.
std::optional<Workplace> workplaceOf(const TField &unit) {
    const auto row = selectRows(u"SELECT %1 FROM DZIAL D WHERE D.[X_I]=:Unit"_s.arg(unitColumns),
                                {{u"Unit"_s, unit.AsInteger()}});
    return row->Eof() ? std::nullopt : std::optional(workplaceIn(*row));
}

// A history holds all values as texts, so the units are compared as texts too: a server that made numbers of
// them would stumble over those of other fields.
void OdczytajHistorieDzialu(Workplaces &places, const QString &FieldName) {
    const auto rows =
        selectRows(u"SELECT %1 FROM FIELDHIST F JOIN DZIAL D ON F.[Value]=CAST(D.[X_I] AS varchar(20)) "
                   "WHERE F.[X_TableName]='HISTORIA' AND F.[X_FieldName]=:Field AND F.[X_IRec]=:Employment "
                   "AND (F.[Od] IS NULL OR F.[Od]<=:Today) AND (F.[Do] IS NULL OR F.[Do]>=:Today) "
                   "ORDER BY F.[X_I]"_s.arg(unitColumns),
                   {{u"Field"_s, FieldName},
                    {u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                    {u"Today"_s, Variant::dateTime(MainVar::mainCurDate)}});
    // The first named unit becomes the earlier one and each later one overwrites the further one.
    // Of three units A, B and C, in the order of their history entries, A and C remain.
    for (const TDataSet &row : rows)
        if (const Workplace place = workplaceIn(row); !place.employer.isEmpty())
            (places.earlier.employer.isEmpty() ? places.earlier : places.further) = place;
}

} // namespace

Workplaces Workplaces::ofEmployment() {
    Workplaces places;
    // The X_IOddzial unit is considered only with this setting on. If it yields no employer, the
    // X_IDzial unit below takes its place.
    if (MainVar::mainExDzial)
        places.current = workplaceOf(PDM->ZatrT[u"X_IOddzial"]).value_or(Workplace());
    if (!places.current.employer.isEmpty()) {
        OdczytajHistorieDzialu(places, u"X_IOddzial"_s);
    } else if (const auto department = workplaceOf(PDM->ZatrT[u"X_IDzial"]);
               department || MainVar::mainExDzial) {
        // With the setting on, this is reached even if the department wasn't found, so that its
        // history can still supply workplaces. With it off, a missing department leaves everything
        // empty.
        places.current = department.value_or(Workplace());
        OdczytajHistorieDzialu(places, u"X_IDzial"_s);
    }
    return places;
}
