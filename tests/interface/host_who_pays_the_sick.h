#pragma once

#include "interface/pay_list_host.h"

#include <functional>
#include <map>
#include <set>
#include <string_view>

// A firm that pays the insurer's benefits too, and 5,040.00 a month. March 2025 has 31 days, from a Saturday
// to a Monday, and 21 working days of 8 hours.
class HostWhoPaysTheSick : public HostWhoPays {
protected:
    void SetUp() override {
        using namespace Qt::StringLiterals;
        HostWhoPays::SetUp();
        payBenefits(true);
        addRegister();
        openLists();
        basicPay = addComponent(u"Zasadnicza", 1, 1);
        allowance = addComponent(u"Dodatek funkcyjny", 11, 0, u"600"_s);
        const int bonus = addComponent(u"Premia", 41, 0, u"1000"_s);
        salaries = define(u"Płace", {basicPay}, {sickDays, sickPay});
        allowances = define(u"Dodatki", {allowance}, {sickDays, sickPay}, false);
        bonuses = define(u"Premie", {bonus}, {sickDays, sickPay}, false);
        benefits = define(u"Zasiłki", {}, {sickDays, sickPay}, false);
    }

    static void payBenefits(bool instead) { // of the insurer
        const int firms = OpenTable(u"FIRMY", false);
        ASSERT_TRUE(succeeded(TableEdit(firms) && SetTableFieldAsBoolean(firms, u"UprWypZas", instead) &&
                              TablePost(firms)));
    }

    static void fallSick(dadeve_date from, dadeve_date to, int absence = 0, double base = 4500) {
        const int cards = OpenTable(u"KARTA ZASIŁKOWA", false);
        ASSERT_TRUE(TableInsert(cards) && SetTableFieldAsDate(cards, u"OKRES_OD", from) &&
                    SetTableFieldAsDate(cards, u"OKRES_DO", to) &&
                    SetTableFieldAsInteger(cards, u"R_NIEOB", absence) &&
                    (base == 0 || SetTableFieldAsFloat(cards, u"PODST_WYM_ZAS", base)) &&
                    SetTableFieldAsString(cards, u"SERIA", u"ZA") &&
                    SetTableFieldAsString(cards, u"NR", u"1") && TablePost(cards))
            << lastError().toStdString();
        lastError();
    }

    static void takeUnpaidLeave(dadeve_date from, dadeve_date to, bool isSilent = true) {
        const int absences = OpenTable(u"NIEOBECNOŚCI", false);
        const bool done = TableInsert(absences) &&
                          SetTableFieldAsInteger(absences, u"Rodzaj_nieobecnosci", 0) &&
                          SetTableFieldAsDate(absences, u"Od", from) &&
                          SetTableFieldAsDate(absences, u"Do", to) && TablePost(absences);
        ASSERT_TRUE(isSilent ? succeeded(done) : done);
    }

    static void cancelAbsence() {
        const int absences = OpenTable(u"NIEOBECNOŚCI", false);
        ASSERT_TRUE(TableEdit(absences) && SetTableFieldAsBoolean(absences, u"Anuluj", true) &&
                    TablePost(absences));
    }

    static void endContract(dadeve_date day) {
        const int contracts = OpenTable(u"UMOWY O PRACĘ", false);
        ASSERT_TRUE(UmPracaBeforeInsert(3) && TableInsert(contracts) &&
                    SetTableFieldAsDate(contracts, u"Data_zakonczenia_pracy", day) && TablePost(contracts));
    }

    // The only component of the new list.
    double paid(dadeve_date day, int definition, const QString &warning = {}) const {
        payList(day, definition, 0, warning);
        return amounts().section(u' ', 0, 0).toDouble();
    }

    static QString notTakenBack(QStringView lists) {
        using namespace Qt::StringLiterals;
        return u"Pracownik Nowak Anna: Na tej liście nie ma z czego potrącić wynagrodzenia, które wypłacono "
               u"za nieobecności wprowadzone później. Jeżeli nie pokryje go następna wypłata, należy "
               u"skorygować listę: %1 (Ostrzeżenie)"_s.arg(lists);
    }

    void typeFirstValue(double value, dadeve_flag (*end)(int32_t) = TablePost) const {
        PreparePozList(1);
        ASSERT_TRUE(succeeded(TableEdit(positions)));
        SetPozList(1, 0, float(value), 1);
        PreparePozList(3);
        ASSERT_TRUE(succeeded(end(positions)));
    }

    struct Definitions {
        int salaries, allowances, bonuses;
    };
    // Pays March step by step, then April and May. Gives what each definition has paid in all.
    std::map<int, double> paidOnRoad(std::string_view road, const Definitions &definitions,
                                     const std::function<void()> &beAbsent) const {
        const dadeve_date endOfMarch = dateOf(2025, 3, 31), inApril = dateOf(2025, 4, 5);
        int salary = 0, allowance = 0, bonus = 0, correction = 0;
        std::set<int> made;
        const auto pay = [&](dadeve_date day, int definition, int corrected = 0) {
            return *made.insert(payList(day, definition, corrected)).first;
        };
        const auto takeBack = [&](int list) {
            ASSERT_TRUE(goTo(list) && TableDelete(lists));
            made.erase(list);
        };
        const std::map<char, std::function<void()>> steps = {
            {'S', [&] { salary = pay(endOfMarch, definitions.salaries); }},
            {'A', [&] { allowance = pay(endOfMarch, definitions.allowances); }},
            {'B', [&] { bonus = pay(endOfMarch, definitions.bonuses); }},
            {'b', [&] { bonus = pay(dateOf(2025, 4, 30), definitions.bonuses); }},
            {'s',
             [&] {
                 ASSERT_TRUE(goTo(salary));
                 compute();
             }},
            {'d', [&] { takeBack(salary); }},
            {'e', [&] { takeBack(allowance); }},
            {'f', [&] { takeBack(bonus); }},
            {'c', [&] { correction = pay(inApril, 0, salary); }},
            {'k', [&] { correction = pay(inApril, 0, allowance); }},
            {'x', [&] { takeBack(correction); }},
            {'n', beAbsent},
        };
        for (const char step : road)
            steps.at(step)();
        for (const int month : {4, 5})
            for (const int definition : {definitions.allowances, definitions.salaries})
                pay(dateOf(2025, month, 30), definition);
        std::map<int, double> total;
        for (const int list : made) {
            EXPECT_TRUE(goTo(list));
            total[GetTableFieldAsInteger(lists, u"X_IDefList")] += amounts().section(u' ', 0, 0).toDouble();
        }
        return total;
    }

    static constexpr int sickDays = 43, sickPay = 47;
    int basicPay = 0, allowance = 0;
    int salaries = 0, allowances = 0, bonuses = 0, benefits = 0;
};
