#include "pay_list.h"

#include "register.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <sstream>

namespace {

// Numbers of "POLA SYSTEMOWE".
enum Field {
    mandatePay = 23,
    employersInsurance = 39,
    gross = 68,
    socialInsurance = 74,
    healthInsurance = 77,
    incomeTax = 84,
    loan = 87,
    netPay = 92,
    labourFund = 112,
    guaranteeFund = 115,
    bailiff = 148,
    employersCapitalPlan = 240,
    capitalPlan = 242,
};

// What lists compute, in this order.
// clang-format off
const std::vector<int> ofEmployees = {
    3, 4, 5, 6, 9, 10, 11, 12, 13, 16,                              // leave
    43, 135, 190, 47, 49, 50, 59, 61, 62, 63, 64, 65, 66, 67,       // sickness and care
    20, 21, gross, 70,                                              // minimum wage, gross pay
    32, 172, 33, 34, 35, 36, 37, 38, employersInsurance, labourFund, guaranteeFund, employersCapitalPlan,
    71, 72, 73, socialInsurance, 75, 76, healthInsurance, 113, capitalPlan,
    79, 249, 250, 80, 81, 83, 171, incomeTax,
    bailiff, loan, 91, netPay, 107,
};
const std::vector<int> ofMandates = {
    mandatePay, gross, 70,
    32, 33, 34, 35, 36, 37, 38, employersInsurance, labourFund, guaranteeFund,
    71, 72, 73, socialInsurance, 75, healthInsurance, 113,
    79, 80, 81, 83, incomeTax,
    91, netPay, 107,
};
// clang-format on

struct Column {
    const char *title;
    std::vector<int> fields; // their sum
};
const Column columns[] = {
    {"Gross", {gross}},
    {"Insurance", {socialInsurance}},
    {"Health", {healthInsurance}},
    {"Tax", {incomeTax}},
    {"Deductions", {capitalPlan, bailiff, loan}},
    {"Net", {netPay}},
    {"Firm's cost", {gross, employersInsurance, labourFund, guaranteeFund, employersCapitalPlan}},
};

// Keys of the explanation that the library keeps for a position.
struct Step {
    const char *title, *base, *result;
};
constexpr Step steps[] = {
    {"Salary without sick days", "arrNom1", "arrWw1"},
    {"Pension insurance", "sklepPS", "sklepSKL"},
    {"Disability insurance", "sklrpPS", "sklrpSKL"},
    {"Sickness insurance", "sklcpPS", "sklcpSKL"},
    {"Health insurance", "kcPZS", "kcKC"},
    {"Tax after the relief", "podD19", "podPD"},
};

// "KEY=1 234,50|..."
std::map<std::string, double> explained(const std::string &pairs) {
    std::map<std::string, double> figures;
    std::istringstream text(pairs);
    for (std::string key, value; std::getline(text, key, '=') && std::getline(text, value, '|');) {
        std::erase_if(value, [](char each) { return !std::strchr("-,0123456789", each); });
        std::ranges::replace(value, ',', '.');
        figures[key] = std::atof(value.c_str());
    }
    return figures;
}

int define(const char16_t *name, int component, const std::vector<int> &fields) {
    Register::Values values = {{u"Nazwa", name}};
    if (component != 0)
        values.push_back({u"X_ISkl01", component});
    for (size_t slot = 1; slot <= fields.size(); ++slot) {
        const std::string digits = std::to_string(1000 + slot).substr(1);
        values.push_back({utf16("X_ISys" + digits), fields[slot - 1]});
    }
    return Register(u"DEFINICJE LIST PŁAC").add(values);
}

void pay(const Register &lists, int definition, std::initializer_list<const char16_t *> surnames) {
    const Register positions(u"POZYCJE LISTY"), employments(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)");
    lists.add({{u"Data_wyplaty", u"31-10-2025"}, {u"X_IDefList", definition}});
    for (const char16_t *surname : surnames) {
        employments.goTo(u"Nazwisko", surname);
        require(WstawPracownikaNaListe(false));
        PrzeliczPozListy(GetTableFieldAsInteger(positions.handle, u"X_I"));
        if (const std::string reason = lastError(); !reason.empty())
            std::printf("    %s\n", reason.c_str());
    }
}

std::map<int, double> figuresOfPosition() {
    enum { count = 0, isField = 100, number = 101, computed = 107 };
    std::map<int, double> figures;
    for (int column = 1; column <= GetPozList(count, 0, nullptr); ++column)
        if (GetPozList(isField, column, nullptr) == 1)
            figures[int(GetPozList(number, column, nullptr))] = GetPozList(computed, column, nullptr);
    return figures;
}

void print(const Register &lists) {
    const Register positions(u"POZYCJE LISTY");
    std::printf("\n    %-16s", "");
    for (const Column &column : columns)
        std::printf("%12s", column.title);
    std::puts("");
    for (TableFirst(lists.handle); !TableEOF(lists.handle); TableNext(lists.handle))
        for (TableFirst(positions.handle); !TableEOF(positions.handle); TableNext(positions.handle)) {
            PreparePozList(0);
            std::map<int, double> figures = figuresOfPosition();
            std::u16string name = positions.text(u"Imie") + u' ' + positions.text(u"Nazwisko");
            name.resize(16, u' ');
            std::printf("    %s", utf8(name).c_str());
            for (const Column &column : columns) {
                double sum = 0;
                for (const int field : column.fields)
                    sum += figures[field];
                std::printf("%12.2f", sum);
            }
            std::puts("");
        }
}

} // namespace

void payOctober(int basicPay) {
    Register(u"REJESTRY LIST PŁAC").add({{u"Nazwa", u"Płace"}});
    const int salaries = define(u"Wynagrodzenia", basicPay, ofEmployees),
              mandates = define(u"Umowy zlecenia", 0, ofMandates);
    const Register lists(u"LISTY PŁAC");
    pay(lists, salaries, {u"Nowak", u"Lis", u"Wilk", u"Wójcik", u"Zając"});
    pay(lists, mandates, {u"Kot"});
    print(lists);
}

void explainPayOf(const char16_t *surname) {
    const Register lists(u"LISTY PŁAC"), positions(u"POZYCJE LISTY"),
        explanations(u"WYJAŚNIENIA POZYCJI LISTY");
    TableFirst(lists.handle);
    positions.goTo(u"Nazwisko", surname);
    PreparePozList(2);
    const auto figures = explained(utf8(explanations.text(u"Wyjasnienia")));
    std::printf("    %-24s%12s%12s\n", "", "Of", "Amount");
    for (const Step &step : steps)
        std::printf("    %-24s%12.2f%12.2f\n", step.title, figures.at(step.base), figures.at(step.result));
}
