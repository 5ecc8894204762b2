// An employee's own car, motorcycle or moped, used on business within the town: the agreement and the monthly
// bill. Both print a row of "RYCZAŁTY I EKWIWALENTY".

#include "benefits/benefits_module.h"
#include "documents/catalogue/built_in_document.h"
#include "documents/engine/open_tables.h"
#include "documents/trips/vehicle_allowances.h"
#include "foundation/amount_words.h"
#include "foundation/lib_general.h"
#include "foundation/main_var.h"
#include "hr/trips/trip_prices.h"
#include "payroll/pay_component_module.h"
#include "payroll/pay_list_module.h"
#include "payroll/positions/position_values.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/detail_rows.h"
#include "personnel/personnel_module.h"
#include "platform/system/format_number.h"
#include "tables/record_masters.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

namespace {

// --- Engines, by POJ_SKOKOWA less 1

struct VehicleClass {
    // Name of the parameter that rateOn looks up for a given day.
    QStringView rate; // the parameter, for 100 km
    // Wordings for the two papers: the agreement prints engine and vehicle, the bill prints
    // engineOnBill. The engine text begins with a comma because it continues a sentence, and it is
    // empty for motorcycles and mopeds.
    QStringView engine, vehicle, engineOnBill;
};
// The order matters, as POJ_SKOKOWA less 1 is the index: code 3 gives the motorcycle. A row
// inserted in the middle would change the meaning of stored codes.
constexpr VehicleClass vehicleClasses[] = {
    {u"stawka_do_900_ccm", u", o pojemności skokowej silnika do 900 ccm", u"samochodu prywatnego",
     u"do 900 ccm"},
    {u"stawka_pow_900_ccm", u", o pojemności skokowej silnika pow.900 ccm", u"samochodu prywatnego",
     u"pow.900 ccm"},
    {u"stawka_motocykl", u"", u"motocykla", u"motocykl"},
    {u"stawka_motorower", u"", u"motoroweru", u"motorower"},
};

// Of the current row; none for one that is for something else.
const VehicleClass *vehicleClass() {
    const int code = ZDM->RyczaltT[u"POJ_SKOKOWA"].AsInteger();
    // Codes such as 0 or 5 fall outside the table and give null, which both papers check before
    // they use the result.
    return code >= 1 && code <= int(std::size(vehicleClasses)) ? &vehicleClasses[code - 1] : nullptr;
}

QString rateOn(TDateTime day, const VehicleClass &vehicle) {
    // Divides the parameter down to the rate for one kilometre. The day matters because the
    // parameter is looked up for that date.
    return currToStr(MmDM->PobierzWartParametru(vehicle.rate, day) / Money::fromInteger(kilometresOfRate));
}

// --- The agreement

const DocumentContent::Registration agreement{{
    .document = 29,
    .tags = {{u"#Pojemność#"}, {u"#Pojazd#"}, {u"#AktualnaStawka#"}},
    .prepare =
        [](BuiltInDocument &) {
            // Moves to the employee of the current contract first, and only then opens the table
            // of allowances with its masters.
            goToEmployeeOf(*PDM->UmPracaT);
            openWithMasters(*ZDM->RyczaltT);
        },
    .fill =
        [](BuiltInDocument &document) {
            const VehicleClass *vehicle = vehicleClass();
            // For a row that is not for a vehicle, the three tags are left unset.
            if (!vehicle)
                return;
            // The agreement shows the rate of the program's current date, while the bill uses the
            // day of payment.
            document.set(u"#AktualnaStawka#", rateOn(MainVar::mainCurDate, *vehicle));
            document.set(u"#Pojemność#", vehicle->engine.toString());
            document.set(u"#Pojazd#", vehicle->vehicle.toString());
        },
}};

// --- The bill for a position of a pay list

constexpr struct {
    QStringView tag;
    SysField::Id field;
    // Places after the decimal point. Days of absence are whole, so their row sets 0.
    int decimals = 2;
} amounts[] = {
    {u"#PrzyznanyMR#", SysField::TIlKmRyczSam},
    {u"#KwotaMR#", SysField::TRyczaltSamochMies},
    {u"#IlośćDniNieob#", SysField::TIlDniRobNieobecn, 0},
    {u"#KwotaZmniejszenia#", SysField::TRyczaltSamochZmniejsz},
    {u"#RyczałtBrutto#", SysField::TPlacaBrutto},
    {u"#PodatekDochodowy#", SysField::TPodatDoch},
    {u"#RyczałtDoWypłaty#", SysField::TPlacaNetto},
};

// Takes the tags of sums from the amounts table, so that a new row there is declared here and
// filled by fillBill without further changes.
std::vector<DocumentContent::Tag> tagsOfVehicleBill() {
    std::vector<DocumentContent::Tag> tags = {
        {u"#Pojemność#"}, {u"#AktualnaStawka#"}, {u"#DataOd#"}, {u"#DataDo#"}, {u"#Słownie#"}};
    for (const auto &amount : amounts)
        tags.push_back({amount.tag});
    return tags;
}

// The dates from and to choose the allowance and are printed on the bill; payment fixes the day of
// the rate.
struct PaidPeriod {
    TDateTime from, to, payment;
};

// Of the list of the current position, which another program may have deleted.
PaidPeriod paidPeriod() {
    const auto list =
        selectRows(u"SELECT L.[Od], L.[Do], L.[Data_wyplaty] FROM NPOZLIST P INNER JOIN Lista L ON "
                   "L.[X_I]=P.[X_ILista] WHERE P.[X_I]=:Position"_s,
                   {{u"Position"_s, LDM->PozListT[u"X_I"].AsInteger()}});
    // Stops the bill with a message to the user, since without the list there is neither a period
    // nor a day for the rate.
    if (list->IsEmpty())
        Lib::RaiseException(u"Nie znaleziono takiej umowy"_s);
    const TDataSet &row = *list;
    return {row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), row[u"Data_wyplaty"].AsDateTime()};
}

// With the tables on the employee who was paid and on his allowance for the vehicle.
void atAllowance(const std::function<void()> &setValues) {
    // The order of steps counts: the employee has to be current before his allowances are read by
    // his X_I, and the allowance has to be current before setValues runs, as vehicleClass reads
    // the current row of RyczaltT.
    goToEmployeeOfPosition([&] {
        openWithMasters(*ZDM->RyczaltT);
        std::vector<Allowance> allowances;
        // Sorted by start date, then by X_I, because vehicleAllowance takes the last fitting row
        // as the newest.
        for (const auto &row : DetailRows(*ZDM->RyczaltT, u"OD, X_I"_s, PDM->ZatrT[u"X_I"].AsInteger()))
            allowances.push_back({.id = row[u"X_I"].toInt(),
                                  .kind = row[u"RODZAJ"].toInt(),
                                  .from = row[u"OD"].toDateTime(),
                                  .to = row[u"DO"].toDateTime()});
        const PaidPeriod period = paidPeriod();
        const int chosen = vehicleAllowance(allowances, period.from, period.to);
        // Without any allowance, or when atRecord reports failure, the values are still set, so
        // the sums of the position reach the bill.
        if (chosen == 0 || !atRecord(*ZDM->RyczaltT, chosen, setValues))
            setValues();
    });
}

// The bill shows what the position pays and taxes as a whole: the employee would charge his salary for the
// car.
void refuseOtherPay(const std::function<Money(SysField::Id)> &valueOf) {
    // Compares the larger of gross and net with the allowance. If TRyczaltSamoch is 0, the monthly
    // sum less its reduction is used: 300 less 40 gives 260, so a gross of 260 passes and 261 is
    // refused. Pay below the allowance passes too.
    Money allowance = valueOf(SysField::TRyczaltSamoch);
    if (allowance == Money())
        allowance = valueOf(SysField::TRyczaltSamochMies) - valueOf(SysField::TRyczaltSamochZmniejsz);
    if (std::max(valueOf(SysField::TPlacaBrutto), valueOf(SysField::TPlacaNetto)) > allowance)
        Lib::RaiseException(u"Ta lista płac wypłaca nie tylko ryczałt za używanie pojazdu. Rachunek można "
                            "wydrukować z listy, która wypłaca sam ryczałt."_s);
}

void fillBill(BuiltInDocument &document) {
    const int position = LDM->PozListT[u"X_I"].AsInteger();
    forgetPositionValues(); // another program may have computed it since
    // Reads one system field of this position; of the structure filled by pzlstGetSysI only ww is
    // used.
    const auto valueOf = [position](SysField::Id field) {
        pozlistWartoscSys value;
        pzlstGetSysI(position, field, value);
        return value.ww;
    };
    // Comes before the first tag is set, so a refused list leaves no partly filled bill.
    refuseOtherPay(valueOf);
    for (const auto &[tag, field, decimals] : amounts)
        document.set(tag, formatAmount(valueOf(field), decimals));
    document.set(u"#Słownie#", CurrToWords(amountInFull, valueOf(SysField::TPlacaNetto)));
    const PaidPeriod period = paidPeriod();
    document.setDate(u"#DataOd#", period.from);
    document.setDate(u"#DataDo#", period.to);
    // If the current row of allowances is not for a vehicle, the rate and the engine stay unset,
    // while sums and dates are filled all the same.
    if (const VehicleClass *vehicle = vehicleClass()) {
        document.set(u"#AktualnaStawka#", rateOn(period.payment, *vehicle));
        document.set(u"#Pojemność#", vehicle->engineOnBill.toString());
    }
}

const DocumentContent::Registration bill{
    {.document = 30, .tags = tagsOfVehicleBill(), .fill = fillBill, .around = atAllowance}};

} // namespace
