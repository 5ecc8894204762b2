/*
 * Fills the database with one coherent firm before each test of a fixture derived from it. The
 * steps pass nothing to one another: they work through the shared data modules and the rows on
 * which the datasets stand, so their order matters. Firm, person and contract come first, then the
 * definition of the list and the debt, which the monthly pays need, and the registers and the trip
 * come last. A test then starts with everything calculated and the tables standing where the last
 * steps left them.
 */
#pragma once

#include "documents/employee_registers.h"
#include "documents/papers.h"
#include "documents/trip_abroad.h"
#include "documents/workplace_registers.h"
#include "hr/administration_module.h"
#include "main/contractor_module.h"
#include "main/data.h"
#include "payroll/with_lists.h"

using namespace Qt::StringLiterals;

// A firm with all that papers show of it, and Anna Brzęczyszczykiewicz-Żółkiewska, who has worked there since
// 2020, was paid for March to May 2024 and then went to a fair. The tables stand on her, on her position for
// May and on that trip.
class RealisticFirm : public PapersOf<WithLists> {
protected:
    void SetUp() override {
        PapersOf<WithLists>::SetUp();
        describeFirm();
        describeDepartment();
        describeEmployee();
        conclude(day(2020, 1, 1), 0, 7'250);
        describePast();
        defineList();
        oweABailiff(); // who gets his part of each pay
        // The months go in ascending order, so the position added last, on which the tables stay,
        // is that of May.
        for (const int month : {3, 4, 5})
            pay(day(2024, month, 28));
        EmployeeRegisters::fill();
        WorkplaceRegisters::fill();
        TripAbroad::travel();
    }

private:
    // The full name has quotation marks, an ampersand and Polish letters, so papers that print it
    // also show how they escape and encode text.
    static void describeFirm() {
        change(*DM->FirmT, {{u"NazwaPelna", u"Przedsiębiorstwo Wielobranżowe \"Żuraw & Syn\" sp. z o.o."_s},
                            {u"NIP", u"526-000-12-46"_s},
                            {u"Regon", u"000331501"_s},
                            {u"Miejscowosc", u"Skarżysko-Kamienna"_s},
                            {u"Ulica", u"Krakowskie Przedmieście"_s},
                            {u"Nr_domu", u"127A"_s},
                            {u"Nr_lokalu", u"14"_s},
                            {u"Kod_pocztowy", u"26-110"_s},
                            {u"Poczta", u"Skarżysko-Kamienna"_s},
                            {u"Gmina", u"Skarżysko-Kamienna"_s},
                            {u"Powiat", u"skarżyski"_s},
                            {u"Telefon", u"41 252 00 00"_s},
                            {u"Email", u"kadry@zuraw.example"_s},
                            {u"Imie_os_reprez", u"Włodzimierz"_s},
                            {u"Nazwisko_os_reprez", u"Żuraw"_s}});
        // The account is a change to an existing row, so its table is reopened first to have one
        // to stand on.
        DM->BankAccT->Reopen();
        change(*DM->BankAccT, {{u"Konto", u"27 1140 2004 0000 3002 0135 5387"_s}});
    }

    // The department has a name and address of its own but the same NIP as the firm. A test can
    // therefore tell from the address, not from the NIP, which of the two a paper has used.
    static void describeDepartment() {
        PDM->DzialT->Reopen();
        add(*PDM->DzialT, {{u"Nazwa", u"Oświata"_s},
                           {u"P_Nazwa", u"Międzygminne Towarzystwo Oświatowe w Ostrowcu"_s},
                           {u"Kod_pocztowy", u"27-400"_s},
                           {u"Poczta", u"Ostrowiec Świętokrzyski"_s},
                           {u"Ulica", u"Aleja Trzeciego Maja"_s},
                           {u"Nr_domu", u"115"_s},
                           {u"NIP", u"526-000-12-46"_s}});
    }

    // The PESEL has to agree with the rest: 850520 at its start is the birth date of 20 May 1985,
    // the even tenth digit 4 is that of a woman, and the final 0 is the right check digit. Change
    // these values together.
    static void describeEmployee() {
        change(*PDM->PracownikT, {{u"Nazwisko", u"Brzęczyszczykiewicz-Żółkiewska"_s}});
        change(*PDM->PracDaneT, {{u"Plec", 1},
                                 {u"Drugie_imie", u"Małgorzata"_s},
                                 {u"Nazwisko_rodowe", u"Brzęczyszczykiewicz"_s},
                                 {u"Imie_ojca", u"Stanisław"_s},
                                 {u"Imie_matki", u"Genowefa"_s},
                                 {u"Data_urodzenia", day(1985, 5, 20)},
                                 {u"Miejsce_urodzenia", u"Ostrowiec Świętokrzyski"_s},
                                 {u"PESEL", u"85052012340"_s},
                                 {u"Seria_i_nr_DO", u"ABC123456"_s},
                                 {u"Obywatelstwo", u"polskie"_s}});
        change(*PDM->AdresT, {{u"M_Miejscowosc", u"Starachowice"_s},
                              {u"M_Ulica", u"Konstytucji 3 Maja"_s},
                              {u"M_Nr_domu", u"115"_s},
                              {u"M_Nr_lokalu", u"27"_s},
                              {u"M_Kod_pocztowy", u"27-200"_s},
                              {u"M_Poczta", u"Starachowice"_s},
                              {u"M_Gmina", u"Starachowice"_s},
                              {u"M_Powiat", u"starachowicki"_s},
                              {u"M_Telefon", u"600 700 800"_s}});
        change(*PDM->RachunkiT, {{u"Nr_rachunku_1", u"61 1090 1014 0000 0712 1981 2874"_s}});
        // The child's surname differs from the mother's, so a paper that mixes the two up can be
        // noticed.
        add(*PDM->DzieciT, {{u"Imie", u"Franciszek"_s},
                            {u"Nazwisko", u"Żółkiewski"_s},
                            {u"Data_urodzenia", day(2015, 3, 5)}});
    }

    // The earlier job ends on 31 December 2019, the day before the contract made in SetUp begins.
    // The two periods neither overlap nor leave a gap, and the earlier one adds 9 years and 10
    // months.
    static void describePast() {
        add(*PDM->HistoriaT, {{u"Od", day(2010, 3, 1)},
                              {u"Do", day(2019, 12, 31)},
                              {u"Nazwa_zakladu", u"Zakłady Metalowe \"Kamienna\""_s},
                              {u"Rodzaj_zatrudnienia", int(Activity::privateSector)}});
        add(*BDM->RodoPodmiotyT, {{u"Nazwa", u"Powszechny Zakład Ubezpieczeń na Życie"_s}});
        // The document points to the entity on which RodoPodmiotyT stands, so the entity has to be
        // added just before it.
        add(*BDM->RodoDokumentyT, {{u"NazwaPisma", u"Zgłoszenie do ubezpieczenia grupowego pracowników"_s},
                                   {u"X_IPodmiotu", BDM->RodoPodmiotyT[u"X_I"].Value()}});
    }

    // The contractor is added first because the debt refers to it by the key that add returns. The
    // debt starts in January, before the first pay in March, and its 25,000 is more than three
    // times the contract's 7,250, which is 21,750, so the three pays cannot use it up.
    static void oweABailiff() {
        const int bailiff =
            add(*KDM->KontrT, {{u"Skrot", u"Komornik Wąchock"_s},
                               {u"Nazwa_1", u"Komornik Sądowy przy Sądzie Rejonowym"_s},
                               {u"Nazwa_2", u"w Starachowicach Eustachy Szczebrzeszyński"_s},
                               {u"Dane_do_korespondencji", u"Komornik Sądowy przy Sądzie Rejonowym\r\n"
                                                           "w Starachowicach Eustachy Szczebrzeszyński\r\n"
                                                           "ul. Kościelna 13/2, 27-215 Wąchock"_s}});
        add(*ZDM->KomorT, {{u"OD", day(2024, 1, 1)},
                           {u"KWOTA", 25'000},
                           {u"OPIS", u"KM 1234/23"_s},
                           {u"X_I_KOMORNIK", bailiff}});
    }

    // What takes an employee from gross to net.
    void defineList() {
        // The numbers follow the stages of the calculation, not their own numeric order: 187, for
        // example, stands before 87. Gross pay precedes the contributions, these precede tax, and
        // the payout comes last. A number added here belongs in the group of its stage.
        define(u"Wynagrodzenia"_s, {basicPay},
               {3,   4,   5,   6,  9,  10, 11,  12,  13,  16,                    // leave
                43,  135, 190, 47, 49, 50, 59,  61,  62,  63,  64,  65,  66, 67, // sickness and care
                20,  21,  68,  70,                                               // gross pay
                32,  172, 33,  34, 35, 36, 37,  38,  39,  112, 115, 240,         // the employer's
                71,  72,  73,  74, 75, 76, 77,  113, 242,                        // the employee's
                79,  249, 250, 80, 81, 83, 171, 84,                              // tax
                187, 148, 87,  91, 92,                                           // deductions
                105, 106, 107, 108},                                             // payout
               {{u"X_MAIN", true}});
    }

    // The ASSERT macros return from the function they stand in, which is why this one is void.
    static void pay(TDateTime date) {
        // OpenTable reports failure by returning 0 and leaves the reason in mainLastError.
        for (const QStringView table :
             {u"LISTY PŁAC", u"POZYCJE LISTY", u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)"})
            ASSERT_NE(RApi::OpenTable(table.toString(), false), 0) << MainVar::mainLastError.toStdString();
        addList(date);
        // The new position is added without any fields, so its list and employment can only come
        // from the current rows. ZatrAllT must therefore stand on the same employment as ZatrT
        // before the add.
        PDM->ZatrAllT->Requery();
        ASSERT_TRUE(PDM->ZatrAllT->Locate(u"X_I"_s, PDM->ZatrT[u"X_I"].AsInteger()));
        add(*LDM->PozListT, {});
        // The message is the only sign of failure checked after the calculation, so one left from
        // an earlier call has to be cleared first.
        MainVar::mainLastError.clear();
        LDM->pzlstPrzelicz(pwzlAloud);
        EXPECT_EQ(MainVar::mainLastError, QString());
    }
};
