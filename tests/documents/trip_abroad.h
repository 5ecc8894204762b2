/*
 * Enters one complete business trip for the employee who is current when it is called. The
 * currency and its rates come first, then the country that refers to the currency, then the trip
 * that refers to both. Rides and expenses are added while the trip is still being inserted, and it
 * is posted after them. The allowance for the car is a row of its own at the end. Staff is a
 * private base, so users of the class reach nothing but the one static method.
 */
#pragma once

#include "benefits/benefits_module.h"
#include "hr/trips_module.h"
#include "personnel/staff.h"

// The current employee goes to a fair in Germany, with all that a bill for it shows. In town he drives his
// own car.
class TripAbroad : Staff {
public:
    static void travel() {
        const int euro = add(*JDM->WalutyT, {{u"NAZWA_NUM", 144}});
        // The order is written on Monday 3 June, so 31 May is the last working day before it; 3
        // and 6 June are the days before the departure and the return. All have the same rate, so
        // amounts don't depend on which of them a bill takes.
        for (const TDateTime date : {day(2024, 5, 31), day(2024, 6, 3), day(2024, 6, 6), day(2024, 6, 7)})
            add(*JDM->WalpozT, {{u"DATA", date}, {u"KURS", 4.2985}, {u"TABELA", u"108/A/NBP/2024"}});
        const int germany = add(*JDM->KrajedocT, {{u"PANSTWO", u"Republika Federalna Niemiec"},
                                                  {u"X_I_WALUTY", euro},
                                                  {u"DIETA", 49},
                                                  {u"NOCLEG", 170}});
        const Variant first = day(2024, 6, 4), last = day(2024, 6, 7);
        JDM->DelegacjeT->Reopen();
        JDM->DelegacjeT->Insert();
        // The texts hold a line break, quotation marks, an ampersand and foreign letters, so a
        // paper that shows them has to escape and wrap them properly. The advance of 150 is in
        // euro, the one of 200 is separate from it.
        for (const auto &[name, value] :
             Values{{u"DATA_ZLECENIA", day(2024, 6, 3)},
                    {u"CZAS_OD", first},
                    {u"CZAS_DO", last},
                    {u"NUMER", u"12/24/Zagr"},
                    {u"GDZIE", u"Hannover-Laatzen, Messegelände\r\nHildesheim, Bischof-Janssen-Straße"},
                    {u"W_CELU", u"udział w targach i rozmowy z dostawcami urządzeń \"Kühn & Söhne\""},
                    {u"UWAGI", u"samochód odbiera kierownik działu"},
                    {u"PODROZ", 1},
                    {u"X_I_KRAJDOC", germany},
                    {u"X_I_WALUTY_ZAL", euro},
                    {u"KWOTA_ZAL", 150},
                    {u"ZALICZKA_KRAJ", 200},
                    {u"STATUS", 1}})
            JDM->DelegacjeT->FieldByName(name).SetValue(value);
        // A ride lasts three and a half hours and ends on the day it began, so the hour must stay
        // below 20.5. A start at 5 is stored as 5/24 and the arrival as 8.5/24, which is 08:30, in
        // time for the next ride at 9.
        const auto ride = [](QStringView from, QStringView to, const Variant &date, double hour,
                             bool abroad) {
            add(*JDM->PozDelegacjeT, {{u"DATA_WYJAZDU", date},
                                      {u"DATA_PRZYJAZDU", date},
                                      {u"GODZ_WYJAZDU", hour / 24},
                                      {u"GODZ_PRZYJAZDU", (hour + 3.5) / 24},
                                      {u"SKAD", from.toString()},
                                      {u"DOKAD", to.toString()},
                                      {u"RODZ_SRODKA_LOK", 2},
                                      {u"RODZAJ_BILETU", u"pociąg ekspresowy 2 kl."},
                                      {u"ZAGRANICA", abroad},
                                      {u"KWOTA_BILETU", 189.9},
                                      {u"ZALACZNIK", true}});
        };
        ride(u"Skarżysko-Kamienna", u"Frankfurt (Oder)", first, 5, false);
        ride(u"Frankfurt (Oder)", u"Hannover-Laatzen", first, 9, true);
        ride(u"Hannover-Laatzen", u"Frankfurt (Oder)", last, 12, true);
        ride(u"Frankfurt (Oder)", u"Skarżysko-Kamienna", last, 16, false);
        // The two expenses of kind 2 have two nights and one, together the three nights between 4
        // and 7 June. The other kinds have none.
        for (const auto &[kind, nights, cost] :
             {std::tuple{2, 2, 280.0}, {2, 1, 155.5}, {3, 0, 40.0}, {1, 0, 35.0}})
            add(*JDM->WydDelegacjeT, {{u"RODZAJ", kind},
                                      {u"IL_NOCLEGOW", nights},
                                      {u"KWOTA_WYDATKU", cost},
                                      {u"ZALACZNIK", true}});
        JDM->DelegacjeT->Post();
        // Valid from January, so that it covers the days of the trip.
        add(*ZDM->RyczaltT, {{u"RODZAJ", 2},
                             {u"OD", day(2024, 1, 1)},
                             {u"MARKA", u"Škoda Octavia"},
                             {u"NR_REJ", u"TSK 8K21"},
                             {u"POJ_SKOKOWA", 2},
                             {u"ILOSC", 300}});
    }
};
