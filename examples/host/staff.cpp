/*
 * Fills the firm with its people, their contracts and whatever changes their October pay, and
 * creates the pay components. A person is entered first and stays the current one; the calls for a
 * contract, the capital plan, leave, illness or debts name nobody and apply to the person entered
 * last. The order of calls in hireStaff therefore decides who gets what.
 */
#include "staff.h"

#include "register.h"

#include <iostream>

namespace {

struct Person {
    const char16_t *givenName, *surname, *born;
    const char *terms; // for the reader
};

// The registers of a person follow his row in "PRACOWNICY": he stays the current one.
void enter(const Person &person) {
    std::cout << "    " << utf8(person.givenName) << ' ' << utf8(person.surname) << ": " << person.terms
              << '\n';
    Register(u"PRACOWNICY").add({{u"Imie", person.givenName}, {u"Nazwisko", person.surname}});
    // Changes a row instead of adding one: the personal data belong to the person just added and
    // are current with him.
    Register(u"DANE PERSONALNE").change({{u"Data_urodzenia", person.born}});
}

void hire(const Person &person, double monthlyPay, int hoursADay = 8) {
    enter(person);
    constexpr int newContract = 0;
    // Static, so the first hire adds this row and later ones reuse its number.
    static const int joiner = Register(u"STANOWISKA").add({{u"Nazwa", u"Stolarz"}}); // contracts must name it
    const Register contracts(u"UMOWY O PRACĘ");
    // Comes before the row is begun, and a refusal stops the hiring before a contract is added.
    require(UmPracaBeforeInsert(newContract));
    contracts.add({{u"Data_zawarcia_umowy", u"01-01-2024"},
                   {u"X_IStanowiska", joiner},
                   {u"Etat_licznik", hoursADay},
                   {u"X_01Zadany", monthlyPay}});
}

void joinCapitalPlan() {
    Register(u"PRACOWNICZE PLANY KAPITAŁOWE").add({{u"Data", u"01-01-2025"}, {u"Proc_PPK", 2.0}});
}

// The firm used another program until September. Leave is paid with the average of three months' commissions.
void takeOverCommissions() {
    Register(u"BILANS OTWARCIA").add({{u"KARTA_URL_DO", u"30-09-2025"}}); // makes the months
    const Register months(u"POZYCJE BO (KARTA URL.)");
    struct Month {
        const char16_t *number;
        double hours, commission;
    };
    // The first entry names its type so that the bare braces of the others can be read as Month
    // too. The hours are those of half time: 22 working days in September at 4 hours make 88.
    for (const auto &[number, hours, commission] : {Month{u"7", 92, 500}, {u"8", 80, 400}, {u"9", 88, 400}}) {
        months.goTo(u"MC", number);
        months.change({{u"GP", hours}, {u"PODST_URL", commission}});
    }
}

void takeLeave() {
    const Register leave(u"KARTA URLOPOWA");
    // The first row sets the limit for the year, the second is the leave itself, Monday to Friday.
    leave.add({{u"L", true}, {u"OD", u"01-01-2025"}, {u"LIMIT", 13}}); // half of 26 days
    leave.add({{u"OD", u"20-10-2025"}, {u"DO", u"24-10-2025"}});
}

void fallIll() {
    // Both ends count: from the 6th to the 13th makes the eight days.
    Register(u"KARTA ZASIŁKOWA")
        .add({{u"OKRES_OD", u"06-10-2025"},
              {u"OKRES_DO", u"13-10-2025"},
              {u"SERIA", u"ZA"},
              {u"NR", u"1234567"}});
}

void owe() {
    // Amounts are written as doubles so that they are stored as floats, while the 10 stays an
    // integer.
    Register(u"KOMORNIK").add({{u"OD", u"01-10-2025"}, {u"KWOTA", 20'000.0}});
    Register(u"EWIDENCJA POTRĄCEŃ")
        .add({{u"DATA", u"01-10-2025"}, {u"KWOTA", 3'000.0}, {u"IL_RAT", 10}, {u"N_PLAN", true}});
}

// Goes through enter() and not hire(), so this person gets no contract of employment and is paid
// from the list of mandates.
void signMandate() {
    enter({u"Jan", u"Kot", u"02-02-1990", "a contract of mandate for 3,000.00"});
    Register(u"UMOWY ZLECENIA")
        .add({{u"Data_zawarcia_umowy", u"06-10-2025"},
              {u"Data_zakonczenia_pracy", u"31-10-2025"},
              {u"Kod_tytulu_ubezpieczenia", u"041100"}, // a mandate without a pension or a disability
              {u"Kwota", 3'000.0},
              {u"Zus", true},
              {u"Kasa_chorych", true},
              {u"W_siedzibie", true},
              {u"FGSP", true}});
}

} // namespace

PayComponents agreeOnPay() {
    constexpr int basicPay = 1, monthlyBonus = 31, fromContract = 1, asGiven = 1;
    const Register components(u"SKŁADNIKI");
    // Braces are evaluated from left to right, so the salary's row is added before the
    // commission's, and the numbers fall to the members of PayComponents in that order.
    return {components.add({{u"Kod_RSK", basicPay},
                            {u"Kod_POB", fromContract},
                            {u"Nazwa", u"Płaca zasadnicza"},
                            {u"DD", asGiven}}), // papers name it
            components.add({{u"Kod_RSK", monthlyBonus}, {u"Nazwa", u"Prowizja"}})};
}

// payOctober finds these people by surname, so a name changed here must be changed there too. Each
// extra call has to stay directly behind the person it is for.
void hireStaff() {
    hire({u"Anna", u"Nowak", u"20-05-1985", "6,000.00 a month"}, 6'000);
    hire({u"Piotr", u"Lis", u"11-07-2001", "5,000.00, under 26, saves in the capital plan (PPK)"}, 5'000);
    joinCapitalPlan();
    hire({u"Ewa", u"Wilk", u"03-04-1988",
          "2,500.00 for half time, commissions until September, five days of leave"},
         2'500, 4);
    takeOverCommissions();
    takeLeave();
    hire({u"Maria", u"Wójcik", u"15-01-1979", "6,600.00, ill for eight days"}, 6'600);
    fallIll();
    hire({u"Tomasz", u"Zając", u"30-09-1982", "7,000.00, repays a loan and owes to a bailiff"}, 7'000);
    owe();
    signMandate();
}
