/*
 * Prints the current employee's trip legs of one month as an HTML page. The function at the end
 * gathers the wanted kinds of transport, reads the legs into plain records with one query and
 * hands them to a page object, which fills the parts of the template. The choice between one list
 * by date and groups by vehicle goes both to the query and to the page, and the two must agree:
 * the grouping finds only neighbours, so it relies on the order that the query gives.
 */
#include "printouts/mileage/mileage_record.h"

#include "foundation/rounding.h"
#include "hr/trips/transport_texts.h"
#include "hr/trips/trip_prices.h"
#include "hr/trips_components.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "platform/system/joined_numbers.h"
#include "printouts/mileage/mileage_entries.h"
#include "printouts/printout.h"
#include "tables/column_rights.h"
#include "tables/rows_by_sql.h"
#include "worktime/cards/card_month.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int unmarkedTransport = -1; // RODZ_SRODKA_LOK

// A null is caught before the conversion, here and for times, so that a missing value leaves its
// cell empty.
QString dateIn(const TField &date) { return date.IsNull() ? QString() : dateTimeToStr(date.AsDateTime()); }
QString timeIn(const TField &time) {
    return time.IsNull() ? QString() : formatDateTime(u"hh:nn", time.AsDateTime());
}

// Turns a row of the query into a record. The vehicle is the trimmed ticket or plates and the
// means of transport, so "AB 1 " and "AB 1" give one text and byVehicle keeps them in one run. The
// stored rate is divided by kilometresOfRate to give that of one kilometre, while the cost is
// taken as stored and not worked out from the rate.
MileageEntry entryIn(const TDataSet &leg) {
    return {.departureDate = dateIn(leg[u"DATA_WYJAZDU"]),
            .departureTime = timeIn(leg[u"GODZ_WYJAZDU"]),
            .from = leg[u"SKAD"].AsString(),
            .to = leg[u"DOKAD"].AsString(),
            .arrivalDate = dateIn(leg[u"DATA_PRZYJAZDU"]),
            .arrivalTime = timeIn(leg[u"GODZ_PRZYJAZDU"]),
            .purpose = leg[u"W_CELU"].AsString(),
            // The server sorts plates as if no blank stood behind them.
            .vehicle = leg[u"RODZAJ_BILETU"].AsString().trimmed() + u' ' +
                       SrodekLokValSkr.Texts.value(leg[u"SRODEK_LOK"].AsInteger()),
            .kilometres = leg[u"ILOSC_KM"].AsCurrency(),
            .ratePerKilometre = leg[u"STAWKA_ZA_KM"].AsCurrency() / Money::fromInteger(kilometresOfRate),
            .cost = leg[u"KOSZTY_PRZEJAZDU"].AsCurrency()};
}

std::vector<MileageEntry> readEntries(int employee, CardMonth month, const std::vector<int> &transport,
                                      bool byDate) {
    // The month is half open: for March, from the 1st up to but not including 1 April, so a leg
    // that departs on the 31st counts even if its date carries a time. ISNULL keeps trips without
    // a status, which a bare comparison with NULL would drop. Without byDate, the means of
    // transport and the ticket lead the order and bring the legs of a vehicle together; X_I
    // settles the order within the same date and time.
    const auto legs = selectRows(
        u"SELECT B.[DATA_WYJAZDU], B.[GODZ_WYJAZDU], B.[SKAD], B.[DOKAD], B.[DATA_PRZYJAZDU], "
        u"B.[GODZ_PRZYJAZDU], B.[ILOSC_KM], B.[STAWKA_ZA_KM], B.[KOSZTY_PRZEJAZDU], B.[SRODEK_LOK], "
        u"B.[RODZAJ_BILETU], C.[W_CELU] FROM HISTORIA A WITH (NOLOCK) "
        u"JOIN DELEGACJE C WITH (NOLOCK) ON C.[X_I_HISTORII]=A.[X_I] "
        u"JOIN POZ_DELEG B WITH (NOLOCK) ON B.[X_I_DELEGACJE]=C.[X_I] "
        u"WHERE A.[X_IPracownik]=:Employee AND B.[RODZ_SRODKA_LOK] IN (%1) AND "
        u"ISNULL(C.[STATUS],0)<>:Rejected "
        u"AND B.[DATA_WYJAZDU]>=:First AND B.[DATA_WYJAZDU]<:Next "
        u"ORDER BY %2B.[DATA_WYJAZDU], B.[GODZ_WYJAZDU], B.[X_I]"_s.arg(
            joinedNumbers(transport), byDate ? QString() : u"B.[SRODEK_LOK], B.[RODZAJ_BILETU], "_s),
        {{u"Employee"_s, employee},
         {u"Rejected"_s, rejectedTrip},
         {u"First"_s, Variant::dateTime(month.first())},
         {u"Next"_s, Variant::dateTime(month.last() + 1)}});
    return readAll(legs, entryIn);
}

// "00-950 Warszawa, Długa 7/2"
QString homeAddress() {
    const auto part = [](QStringView column) { return asUserMaySee(PDM->AdresT->FieldByName(column)); };
    // The slash comes with the flat: house 7 and flat 2 give "7/2", house 7 alone gives "7".
    const QString flat = part(u"Z_Nr_lokalu"),
                  door = part(u"Z_Nr_domu") + (flat.isEmpty() ? flat : u'/' + flat);
    // A half without data is a lone blank, which trimming empties; it is then removed so that no
    // stray comma is left.
    QStringList halves = {(part(u"Z_Kod_pocztowy") + u' ' + part(u"Z_Miejscowosc")).trimmed(),
                          (part(u"Z_Ulica") + u' ' + door).trimmed()};
    halves.removeAll(QString());
    return halves.join(u", "_s);
}

// A rate by law has four decimals.
QString rateText(Money rate) { return rate == Money() ? QString() : formatFloat(u"0.00##", rate); }

// By date, the legs form one list with the vehicle in brackets behind the purpose. By vehicle, a
// run has a heading, its legs and its own total. Either way the page ends with the total of the
// whole list.
class MileagePage {
public:
    explicit MileagePage(bool byDate) : byDate(byDate) {}

    QString fill(CardMonth month, MileageEntries entries) {
        QString rows;
        if (byDate)
            rows = journeys(entries);
        else
            for (const MileageEntries &run : byVehicle(entries))
                rows += parts.fill(u"vehicle", {{u"name", run.front().vehicle}}) + journeys(run) + total(run);
        // Rows and totals are filled parts already and go in as markup; as data, their tags would
        // be escaped and shown as text. A month without legs still gives a page, with no rows.
        return parts.fill({}, {{u"month", monthHeading(month.month, month.year)},
                               {u"employee", GetPracName()},
                               {u"address", homeAddress()},
                               {u"purpose_addition", byDate ? u" (środek lok.)"_s : QString()},
                               {u"rows", PageValue::markup(rows)},
                               {u"total", PageValue::markup(total(entries))}});
    }

private:
    QString journeys(MileageEntries entries) {
        QString rows;
        for (const MileageEntry &entry : entries)
            rows += parts.fill(
                u"journey",
                {{u"number", ++listed},
                 {u"departure_date", entry.departureDate},
                 {u"departure_time", entry.departureTime},
                 {u"from", entry.from},
                 {u"to", entry.to},
                 {u"arrival_date", entry.arrivalDate},
                 {u"arrival_time", entry.arrivalTime},
                 {u"purpose", byDate ? u"%1 (%2)"_s.arg(entry.purpose, entry.vehicle) : entry.purpose},
                 {u"kilometres", currToStr(entry.kilometres)},
                 {u"rate", rateText(entry.ratePerKilometre)},
                 {u"cost", MyCurrToStr(entry.cost, true)}});
        return rows;
    }

    QString total(MileageEntries entries) const {
        const Mileage sum = sumOf(entries);
        return parts.fill(u"total",
                          {{u"kilometres", currToStr(sum.kilometres)}, {u"cost", formatAmount(sum.cost)}});
    }

    const PageParts parts{u"mileage"_s, shades()};
    const bool byDate;
    // Counts on from one vehicle to the next: after a run of three legs the next begins with 4.
    // Nothing resets it, so a second page needs a new object.
    int listed = 0;
};

} // namespace

void FillEwPrzebiegu(const QString &new_URL, int mc, int rok, int podzial, bool sluzbowy, bool prywatny,
                     bool publiczny, const PageEncoding &encoding) {
    const CardMonth month = CardMonth::checked(rok, mc);
    const int employee = PDM->PracownikT[u"X_I"].AsInteger();
    if (employee == 0)
        throw Exception(u"Brak aktualnego pracownika"_s);
    // The unmarked kind is there from the start, so the IN list of the query isn't empty even when
    // all three flags are false.
    std::vector<int> transport = {unmarkedTransport};
    // The first element names std::pair, and from it the type of the two in bare braces is
    // deduced.
    for (const auto &[isWanted, kind] :
         {std::pair(sluzbowy, byCompanyVehicle), {prywatny, byPrivateVehicle}, {publiczny, byPublicMeans}})
        if (isWanted)
            transport.push_back(kind);
    const bool byDate = podzial != 0;
    const std::vector<MileageEntry> entries = readEntries(employee, month, transport, byDate);
    writePage(new_URL, u"Ewidencja przebiegu pojazdu"_s, MileagePage(byDate).fill(month, entries), encoding);
}
