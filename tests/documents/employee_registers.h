/*
 * Adds rows for leave, equipment, consents, benefits and other registers, all in one static call.
 * It works on whoever is current in PDM and needs a current employment, contract and child there,
 * since it changes those rows or reads their X_I. Rows go in through the data sets or by SQL;
 * after SQL a data set is reopened or requeried, as it wouldn't show the new row otherwise. Rows
 * that others refer to, such as a position or a kind of benefit, are added first.
 */
#pragma once

#include "benefits/benefits_module.h"
#include "hr/administration_module.h"
#include "personnel/staff.h"
#include "worktime/work_context.h"
#include "worktime/worktime_module.h"

// An entry in each register that everyday papers are about, for the current employee.
class EmployeeRegisters : Staff {
public:
    static void fill() {
        const int position =
            add(*BDM->StanowiskaT, {{u"Nazwa", u"Starszy specjalista do spraw rozliczeń międzynarodowych"}});
        const int department =
            add(*PDM->DzialT, {{u"Nazwa", u"Rozliczenia międzynarodowe i sprawozdawczość"}});
        // The position goes on the contract as well as on the employment, and the field names
        // differ by a letter: X_IStanowiska in the one, X_IStanowisko in the other.
        change(*PDM->UmPracaT, {{u"X_IStanowiska", position}});
        change(*PDM->ZatrT, {{u"X_IDzial", department}, {u"X_IStanowisko", position}});
        askForLeave();
        askAboutCardDay();
        askForConsent();
        issueEquipment();
        add(*BDM->NagrodyT, {{u"Rodzaj", 0},
                             {u"Przyczyna_Kary", 4},
                             {u"Rodzaj_Kary_Nagr", 2},
                             {u"Kwota", 150},
                             {u"Od", day(2024, 5, 6)},
                             {u"Do", day(2024, 5, 7)},
                             {u"Opis", u"niestawieniu się w pracy bez zawiadomienia"}});
        // The employee is also the one named in X_IKierownik, so no second person has to exist.
        add(*ZDM->PraktAbsT, {{u"Data_zawarcia_umowy", day(2024, 6, 3)},
                              {u"Data_zakonczenia_pracy", day(2024, 8, 30)},
                              {u"Kwota", 1500},
                              {u"Wymiar", 40},
                              {u"X_IStanowiska", position},
                              {u"X_IKierownik", PDM->PracownikT[u"X_I"].AsInteger()},
                              {u"Miejsce_wykonywania_pracy", u"Skarżysko-Kamienna, dział księgowości"},
                              {u"Nabyte_umiejetnosci", u"prowadzenie ksiąg, rozliczanie podróży"}});
        askForBenefit();
        constexpr int resignation = 2;
        add(*PDM->PPKT, {{u"Rodzaj", resignation}, {u"Data_dekl", day(2024, 6, 3)}});
        add(*ZDM->UmowaWspolpracyT, {{u"Data_Zawarcia_Umowy", day(2024, 6, 3)}});
    }

private:
    // Columns and values are pasted in as they stand: they must come in the same order, and the
    // caller quotes the dates, as in '20240708'. One arg() call fills all three places, so a %1
    // within the values would be left alone.
    static void insert(QStringView table, QStringView columns, const QString &values) {
        ExecQuery(QStringLiteral("INSERT INTO %1 (%2) VALUES (%3)").arg(table, columns, values), false, 60);
    }

    static void askForLeave() {
        insert(u"KART_URL", u"X_I_HISTORII, R_DNIA, OD, DO, IL_DNI, IL_GODZ",
               PDM->ZatrT[u"X_I"].AsString() + QStringLiteral(", 0, '20240708', '20240712', 5, 2400"));
        // The row was written past the data set, which shows it only once reopened. Last() then
        // moves to the end, so that a row is current for whoever prints next.
        dtmTabele->tblKartUrl->ForceReopen();
        dtmTabele->tblKartUrl->Last();
        add(*PDM->OkresZatrT, {{u"Od", day(2024, 9, 16)}, {u"Do", day(2024, 9, 30)}});
    }

    static void askAboutCardDay() {
        // The card gets the fixed number 812 so that the query below can name it. Together with
        // NDzien 20 this places the request added next on 20 August 2024.
        insert(u"NKART_PR", u"X_I, X_I_HISTORII, ROK, MIESIAC",
               QStringLiteral("812, %1, 2024, 8").arg(PDM->ZatrT[u"X_I"].AsInteger()));
        worktime::requeryWith(*dtmTabele->tblKPWnioski,
                              {{QStringLiteral("IKarty"), 812}, {QStringLiteral("NDzien"), 20}});
        const auto at = [](int hour) { return Variant::dateTime(encodeTime(hour, 30, 0)); };
        add(*dtmTabele->tblKPWnioski, {{u"OD", at(11)},
                                       {u"DO", at(13)},
                                       {u"IL_GODZ", at(2)},
                                       {u"OPIS", u"Uzgodnienie kont z oddziałami w Krakowie i Gdańsku"},
                                       {u"DataOdpr1", Variant::dateTime(day(2024, 8, 22))},
                                       {u"OdOdpr1", at(15)},
                                       {u"DoOdpr1", at(17)}});
    }

    static void askForBenefit() {
        const int kind = add(*BDM->Rodzaj_swiadczeniaT, {{u"NAZWA", u"Dofinansowanie kolonii dzieci"},
                                                         {u"OPIS", u"dwa turnusy nad morzem"}});
        // This must still be the current row of Doch_swiadczT when the next one is added, because
        // its X_I is read from the table and not kept in a variable.
        add(*BDM->Doch_swiadczT, {{u"Nazwa", u"do 2500"}, {u"Od", 1500}, {u"Do", 2500}});
        add(*BDM->Kart_swiadczeniaT, {{u"X_I_SWIADCZ", kind},
                                      {u"DATA_WPLYWU", day(2024, 6, 3)},
                                      {u"WYPL_NA_KOL_L", false},
                                      {u"X_ICr1", PDM->DzieciT[u"X_I"].AsInteger()},
                                      {u"X_IDochody", BDM->Doch_swiadczT[u"X_I"].AsInteger()}});
    }

    static void askForConsent() {
        // The scope comes before the consent and the consent before its link to the employee, as
        // each needs the X_I of the one before. The link is written by SQL, hence the reopening at
        // the end.
        const int scope =
            add(*BDM->RodoZakresT, {{u"Nazwa", u"Wizerunek"}, {u"Opis", u"imię, nazwisko i wizerunek"}});
        const int request =
            add(*BDM->ZgodyT, {{u"Tytul", u"Strona internetowa"},
                               {u"Tresc", u"prezentacji zespołu na stronie internetowej i w drukach"},
                               {u"X_IZakres", scope}});
        insert(u"ZGODYRODOPRAC", u"X_I_KOM, X_I_PRAC",
               QStringLiteral("%1, %2").arg(request).arg(PDM->PracownikT[u"X_I"].AsInteger()));
        BDM->ZgodyPracT->ForceReopen();
    }

    static void issueEquipment() {
        const int jacket =
            add(*BDM->WyposazT, {{u"Nazwa", u"Kurtka ochronna ocieplana, ostrzegawcza"}, {u"Jedn_miary", 0}});
        add(*BDM->CechyT, {{u"Nazwa", u"Rozmiar"}});
        const int large = add(*BDM->CechyWarT, {{u"WARTOSC", u"XL"}}),
                  grey = add(*BDM->CechyWarT, {{u"WARTOSC", u"szara"}});
        // The same issue is recorded twice, alike in everything but Ekwiwalent, so that both kinds
        // of entry exist for one item.
        for (const bool isEquivalent : {false, true})
            add(*BDM->KartotekaT, {{u"X_IWyposazenia", jacket},
                                   {u"Data_wydania", day(2024, 3, 1)},
                                   {u"Okres_uzytkowania", TOkres{.Year = 2}.toColumn()},
                                   {u"Ilosc", 2},
                                   {u"Cena", 1480},
                                   {u"X_IWarCechy1", large},
                                   {u"X_IWarCechy3", grey},
                                   {u"Ekwiwalent", isEquivalent},
                                   {u"Ilosc_ekw", 2},
                                   {u"Ilosc_mies_ekw", 6},
                                   {u"Uwagi", u"wydano za pokwitowaniem"}});
    }
};
