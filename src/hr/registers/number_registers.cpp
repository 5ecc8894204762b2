/*
 * Gives the number registers their first rows and the defaults of new ones. RejestrPracT holds a
 * series that runs on without a year, RejestrUZT holds yearly ones. The two free functions carry
 * the yearly rule, one as an event for rows that are entered, the other as the column values of a
 * row stored at once, and other tables can use them too.
 */
#include "hr/registers/number_registers.h"

#include "foundation/main_var.h"
#include "payroll/definition_tables.h"
#include "tables/new_row.h"

using namespace Qt::StringLiterals;

namespace {

// A run of "#" stands for the number, "RR" for the year.
const QString plainLayout = u"#"_s, yearlyLayout = u"#/RR"_s;

// Called for two places: 1 becomes the register of "Umowy zlecenia", 2 that of "Umowy o dzieło".
SqlParameters firstContractRegister(int place) {
    return place == 1 ? firstYearlyRegister(place, u"Umowy zlecenia"_s, u"#/RR/Zlec"_s)
                      : firstYearlyRegister(place, u"Umowy o dzieło"_s, u"#/RR/Dzieło"_s);
}

} // namespace

// The event is captured by value, because the handler outlives this call and the default argument.
// It runs after the layout and Mies are set, so it may replace both; it may also be empty, hence
// the test.
TDataSetNotifyEvent newYearlyRegister(const TDataSetNotifyEvent &usuallyBesides) {
    return newRow({.usually =
                       [usuallyBesides](TDataSet &series) {
                           series[u"Uklad_numeru"].SetAsString(yearlyLayout);
                           series[u"Mies"].SetAsBoolean(false);
                           if (usuallyBesides)
                               usuallyBesides(series);
                       },
                   .always =
                       [](TDataSet &series) {
                           series[u"W_roku"].SetAsInteger(decodeDate(MainVar::mainCurDate).year);
                           series[u"Pierwszy"].SetAsInteger(1);
                       }});
}

// These values don't come from the event above, so the year and the first number are repeated
// here. In 2024, place 1 gives X_J 1, W_roku 2024 and Pierwszy 1.
SqlParameters firstYearlyRegister(int place, const QString &name, const QString &layout) {
    return {{u"X_J"_s, place},
            {u"Nazwa"_s, name},
            {u"Uklad_numeru"_s, layout},
            {u"Pierwszy"_s, 1},
            {u"W_roku"_s, decodeDate(MainVar::mainCurDate).year},
            {u"Mies"_s, false}};
}

NumberRegisters::NumberRegisters() {
    RejestrPracT->AfterOpen = [this](TDataSet &) {
        storeFirstRows(*RejestrPracT, 1, [](int number) {
            return SqlParameters{{u"X_J"_s, number},
                                 {u"Nazwa"_s, u"Podstawowy"_s},
                                 {u"Uklad_numeru"_s, plainLayout},
                                 {u"Pierwszy"_s, 1}};
        });
    };
    // The layout has no year, so W_roku and Mies are left alone, unlike in the yearly registers.
    RejestrPracT->OnNewRecord =
        newRow({.usually = [](TDataSet &series) { series[u"Uklad_numeru"].SetAsString(plainLayout); },
                .always = [](TDataSet &series) { series[u"Pierwszy"].SetAsInteger(1); }});
    RejestrUZT->AfterOpen = [this](TDataSet &) { storeFirstRows(*RejestrUZT, 2, firstContractRegister); };
    RejestrUZT->OnNewRecord = newYearlyRegister();
}
