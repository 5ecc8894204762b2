/*
 * Defines a pay list for employees and one for mandates, puts people on them, and prints the
 * results as a table or as an explanation of one person's pay. A definition is stored first, a
 * list then names it by its row number, and positions are added to that list. The library works on
 * the list and position its tables stand at, so the code moves the tables first, calls
 * PreparePozList next, and only then reads figures by the number of their system field.
 */
#include "pay_list.h"

#include "register.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <map>
#include <sstream>

namespace {

// Numbers of "POLA SYSTEMOWE".
enum Field {
    // Unscoped, so that the names can stand among plain ints in the vectors below and serve as
    // keys of the map of figures.
    mandatePay = 23,
    employersInsurance = 39,
    gross = 68,
    pensionInsurance = 71,
    disabilityInsurance = 72,
    sicknessInsurance = 73,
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
    pensionInsurance, disabilityInsurance, sicknessInsurance, socialInsurance, 75, 76, healthInsurance, 113,
    capitalPlan,
    79, 249, 250, 80, 81, 83, 171, incomeTax,
    bailiff, loan, 91, netPay, 107,
};
// Begins with other fields than the list for employees, but from gross on it keeps the same order,
// less 172 and 171.
const std::vector<int> ofMandates = {
    24, mandatePay, 197, gross, 70,
    32, 33, 34, 35, 36, 37, 38, employersInsurance, labourFund, guaranteeFund, employersCapitalPlan,
    pensionInsurance, disabilityInsurance, sicknessInsurance, socialInsurance, 75, 76, healthInsurance, 113,
    capitalPlan,
    79, 249, 250, 80, 81, 83, incomeTax,
    bailiff, loan, 91, netPay, 107,
};
// clang-format on

constexpr int nameWidth = 12, amountWidth = 14;

struct Column {
    const char *title;
    std::vector<int> fields; // their sum
};
// Amounts and totals are matched to these columns by position alone, so a column added or moved
// here needs no other change.
const Column columns[] = {
    {"Gross", {gross}},
    {"Contributions", {socialInsurance}},
    {"Health", {healthInsurance}},
    {"Tax", {incomeTax}},
    {"Deductions", {capitalPlan, bailiff, loan}},
    {"Net", {netPay}},
    {"Firm's cost", {gross, employersInsurance, labourFund, guaranteeFund, employersCapitalPlan}},
};

// What explains a position: {KEY} stands for a figure that the library keeps for that.
struct Step {
    // Each key in braces must occur in the library's explanation, or filledIn throws.
    const char *title;
    Field figure;
    // The figure is printed with its sign turned, as something that comes off the gross pay. Gross
    // and net keep their sign.
    bool isTaken = true;
};
constexpr Step steps[] = {
    {"Gross: {arrWw1} of {arrNom1}, and sick pay for {arrDnZas1} days", gross, false},
    {"Pension insurance on {sklepPS}", pensionInsurance},
    {"Disability insurance on {sklrpPS}", disabilityInsurance},
    {"Sickness insurance on {sklcpPS}", sicknessInsurance},
    {"Health insurance on {kcPZS}", healthInsurance},
    {"Tax on {podD19}, less {podUP}", incomeTax},
    {"Net", netPay, false},
};

// "1,234.50"
std::string money(double amount) {
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", amount);
    std::string digits = text;
    constexpr int thousand = 3;
    // In 1234567.50 the point is at 7, so commas go in at 4 and then at 1, giving 1,234,567.50.
    // Going from right to left keeps the places still to come valid. A negative amount stops at 1
    // instead of 0, so that -123.00 gets no comma behind its minus.
    for (int place = int(digits.find('.')) - thousand; place > (amount < 0); place -= thousand)
        digits.insert(size_t(place), 1, ',');
    return digits;
}

// From "KEY=1 234,50|KEY=8|...".
std::map<std::string, std::string> explained(const std::string &pairs) {
    std::map<std::string, std::string> figures;
    std::istringstream text(pairs);
    // A value ends at '|' or at the end of the text, so the last pair needs no '|' behind it.
    for (std::string key, value; std::getline(text, key, '=') && std::getline(text, value, '|');) {
        // Drops the separator of thousands, whatever character it is, before the number is read.
        std::erase_if(value, [](char each) { return !std::strchr(",0123456789", each); });
        // A comma marks an amount: "1 234,50" is by now "1234,50" and becomes "1,234.50". A value
        // without one, such as the 8 of a count of days, stays as it is.
        const size_t comma = value.find(',');
        if (comma != std::string::npos)
            value = money(std::stod(value.replace(comma, 1, ".")));
        figures[key] = value;
    }
    return figures;
}

// Replaces one pair of braces in each round, working on its own copy of the title; the tax title
// takes two rounds. A key without a figure throws std::out_of_range instead of leaving a gap in
// the text.
std::string filledIn(std::string title, const std::map<std::string, std::string> &figures) {
    for (size_t from; (from = title.find('{')) != std::string::npos;) {
        const size_t to = title.find('}', from);
        title.replace(from, to - from + 1, figures.at(title.substr(from + 1, to - from - 1)));
    }
    return title;
}

// Stores a definition with one column for each field, in the order given, and returns its row
// number for pay() to put in the list. It takes the values by copy because it adds to them.
int define(Register::Values values, const std::vector<int> &fields) {
    for (size_t slot = 1; slot <= fields.size(); ++slot) {
        // Pads the slot to three digits: slot 7 gives 1007, and without its first digit 007, so
        // the column is X_ISys007. This holds up to slot 999.
        const std::string digits = std::to_string(1000 + slot).substr(1);
        values.push_back({utf16("X_ISys" + digits), fields[slot - 1]});
    }
    return Register(u"DEFINICJE LIST PŁAC").add(values);
}

void pay(const Register &lists, int definition, std::initializer_list<const char16_t *> surnames) {
    const Register positions(u"POZYCJE LISTY"), employments(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)");
    lists.add({{u"Data_wyplaty", u"31-10-2025"}, {u"X_IDefList", definition}});
    for (const char16_t *surname : surnames) {
        // WstawPracownikaNaListe is given no person: it takes the employment that is current, so
        // this move has to come first.
        employments.goTo(u"Nazwisko", surname);
        require(WstawPracownikaNaListe(false));
        // Reads the number of the position just added, so it must follow the insertion directly.
        PrzeliczPozListy(GetTableFieldAsInteger(positions.handle, u"X_I"));
        requireDone();
    }
}

// By the number of the system field.
std::map<int, double> figuresOfPosition() {
    // GetPozList answers a different question for each first argument. Columns count from 1, and
    // those that are not system fields are skipped.
    PreparePozList(1);
    enum { count = 0, isField = 100, number = 101, computed = 107 };
    std::map<int, double> figures;
    for (int column = 1; column <= GetPozList(count, 0, nullptr); ++column)
        if (GetPozList(isField, column, nullptr) == 1)
            figures[int(GetPozList(number, column, nullptr))] = GetPozList(computed, column, nullptr);
    return figures;
}

void printRow(std::u16string name, const std::vector<double> &amounts) {
    // Pads or cuts the name while it is UTF-16. In UTF-8 the "ó" of "Wójcik" takes two bytes, and
    // a width given to printf counts bytes, so the columns would shift.
    name.resize(nameWidth, u' ');
    std::printf("    %s", utf8(name).c_str());
    for (const double amount : amounts)
        std::printf("%*s", amountWidth, money(amount).c_str());
    std::puts("");
}

void print(const Register &lists) {
    std::printf("\n    %*s", nameWidth, "");
    for (const Column &column : columns)
        std::printf("%*s", amountWidth, column.title);
    std::puts("");

    const Register positions(u"POZYCJE LISTY");
    std::vector<double> totals(std::size(columns));
    for (TableFirst(lists.handle); !TableEOF(lists.handle); TableNext(lists.handle)) {
        // Prepares the current list before its positions are walked, so it is called again for
        // each list.
        PreparePozList(0);
        for (TableFirst(positions.handle); !TableEOF(positions.handle); TableNext(positions.handle)) {
            // Not const: the lookup with [] below adds a zero for a field that the position lacks,
            // so a missing figure counts as nothing in the sum.
            std::map<int, double> figures = figuresOfPosition();
            std::vector<double> amounts;
            for (const Column &column : columns) {
                double sum = 0;
                for (const int field : column.fields)
                    sum += figures[field];
                // Until the push_back below, the size of amounts is the index of the current
                // column, so the total has to be added first.
                totals[amounts.size()] += sum;
                amounts.push_back(sum);
            }
            printRow(positions.text(u"Imie") + u' ' + positions.text(u"Nazwisko"), amounts);
        }
    }
    printRow(u"Together", totals);
}

} // namespace

void payOctober(const PayComponents &components) {
    Register(u"REJESTRY LIST PŁAC").add({{u"Nazwa", u"Płace"}});
    // Only the employees' definition names pay components; the mandates' definition has system
    // fields alone.
    const int salaries = define({{u"Nazwa", u"Wynagrodzenia"},
                                 {u"X_ISkl01", components.salary},
                                 {u"X_ISkl02", components.commission}},
                                ofEmployees),
              mandates = define({{u"Nazwa", u"Umowy zlecenia"}}, ofMandates);
    const Register lists(u"LISTY PŁAC");
    pay(lists, salaries, {u"Nowak", u"Lis", u"Wilk", u"Wójcik", u"Zając"});
    pay(lists, mandates, {u"Kot"});
    print(lists);
}

void explainPayOf(const char16_t *surname) {
    const Register lists(u"LISTY PŁAC"), positions(u"POZYCJE LISTY"),
        explanations(u"WYJAŚNIENIA POZYCJI LISTY");
    // Looks on the first list only, and goTo throws if the surname has no position there.
    TableFirst(lists.handle);
    positions.goTo(u"Nazwisko", surname);
    PreparePozList(2);
    // Copies the explanation into a map before the calls below prepare the list anew for its
    // figures.
    const auto explanation = explained(utf8(explanations.text(u"Wyjasnienia")));
    PreparePozList(0);
    std::map<int, double> figures = figuresOfPosition();
    for (const Step &step : steps)
        std::printf("    %-51s%*s\n", filledIn(step.title, explanation).c_str(), amountWidth,
                    money(step.isTaken ? -figures[step.figure] : figures[step.figure]).c_str());
}
