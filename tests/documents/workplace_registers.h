/*
 * Puts sample rows into the registers around one position through static calls on the shared data
 * modules. The position is described first; then come a course and a civil contract, and a note on
 * the first row of the contract's days. Where a row refers to a dictionary, the dictionary row is
 * added first, because add() returns the key that links the two. The rows work on the current
 * position, so a caller has to have one chosen beforehand.
 */
#pragma once

#include "hr/administration_module.h"
#include "main/data.h"
#include "personnel/staff.h"
#include "worktime/worktime_module.h"

// What the current position asks of people, how the current employee was trained for it, and what she does
// beside it under a civil contract.
class WorkplaceRegisters : Staff {
public:
    static void fill() {
        describePosition();
        add(*PDM->KursyBHPT, {{u"Rodzaj_kursu", 0},
                              {u"Data_kursu", day(2020, 1, 2)},
                              {u"Instr_stan_od", day(2020, 1, 2)},
                              {u"Instr_stan_do", day(2020, 1, 3)}});
        add(*PDM->UmZlecT, {{u"Data_zawarcia_umowy", day(2024, 6, 3)},
                            {u"Data_zakonczenia_pracy", day(2024, 6, 28)},
                            {u"Numer", u"17/2024"},
                            {u"Tresc", u"tłumaczenie dokumentacji technicznej"},
                            {u"Kwota", 3'000}});
        dtmTabele->tblCzasUmZlec->First(); // of a row for each day
        // The text holds <, > and &, which mean something of their own in HTML, so a page that
        // prints it has to escape them.
        change(*dtmTabele->tblCzasUmZlec, {{u"Uwagi", u"rozdział <1> & załączniki do instrukcji obsługi"}});
    }

private:
    static void describePosition() {
        const int profession = add(*DM->ZawodT, {{u"Nazwa", u"Pozostali specjaliści do spraw finansowych"},
                                                 {u"Kod_cyfrowy", u"241390"}});
        change(*BDM->StanowiskaT,
               {{u"X_IZawodu", profession},
                {u"NazwaUmowa", u"Starszy specjalista"},
                {u"Opis", u"Rozlicza kontrahentów zagranicznych i uzgadnia z nimi salda.\r\nZastępuje "
                          u"kierownika działu."},
                {u"BD_P", true},
                {u"BD_OpisStanowiska", u"Praca przy monitorze powyżej 4 godzin dziennie"},
                {u"GrupaBHP", u"administracyjna"},
                {u"RodzajBHP", 6},
                {u"Uwagi", u"Możliwa praca zdalna"}});
        // The inner add() is an argument of the outer one and so runs first: the dictionary gets
        // the qualification, then the position gets a row with its key.
        for (const QStringView name : {u"Znajomość języka niemieckiego", u"Prawo jazdy kat. B"})
            add(*BDM->ST_KwalT, {{u"X_I_KWAL", add(*BDM->KwalifikacjeT, {{u"NAZWA", name.toString()}})}});
        for (const QStringView name : {u"Uzgadnianie sald", u"Wystawianie not odsetkowych"})
            add(*BDM->OpisStanowiskaT, {{u"X_IZadania", add(*BDM->ZadaniaT, {{u"Nazwa", name.toString()}})}});
        add(*BDM->WyposPrzyslT, {{u"X_IWyposazenia", add(*BDM->WyposazT, {{u"Nazwa", u"Komputer"}})}});
        add(*BDM->SzkoleniaWymaganeT,
            {{u"X_ISzkolenia", add(*BDM->RodzajeSzkolenT, {{u"Nazwa", u"Ochrona danych osobowych"}})}});
        add(*BDM->ST_RodzKursT,
            {{u"X_IRODZKURS", add(*BDM->KursyBHPRodzajT, {{u"Nazwa", u"Praca przy monitorze"}})}});
    }
};
