/*
 * Checks what civil contracts and the length of employment put on a pay list. The first tests
 * share one mandate and one contract for a specific work; the fields placed on a position decide
 * which of them it pays, and other fields then read the terms of that contract. A linked component
 * can take the place of the contract's amount, and the installment stored in the database must
 * agree with it. The last test works on employment contracts instead, comparing allowances in the
 * first one with those after a later change of terms.
 */
#include "payroll/field_position.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// "Nowak" also works under a mandate and a contract for a specific work, both in October 2025.
class TermsOfMandates : public FieldPosition {
protected:
    // The base class has to prepare the employee first, since the contracts are added for him. The
    // two carry different terms, so that a switch taken from the wrong one shows.
    void SetUp() override {
        FieldPosition::SetUp();
        MainVar::mainCurDate = day(2025, 10, 1);
        sign(*PDM->UmZlecT, {{u"Kwota", 3000}, {u"Zus", true}, {u"Kontrakt_menedzerski", true}});
        sign(*PDM->UmDzieloT, {{u"Kwota", 800}, {u"Prawa_autorskie", true}, {u"Kasa_chorych", true}});
    }

    // Sets the dates on the row still being inserted and leaves the rest of the terms to change.
    static void sign(RADOTable &table, Values terms) {
        table.Reopen();
        table.Insert();
        table[u"Data_zawarcia_umowy"].SetAsDateTime(day(2025, 10, 6));
        table[u"Data_zakonczenia_pracy"].SetAsDateTime(day(2025, 10, 31));
        change(table, terms);
    }

    // Starts a position with these fields on it. The buffer is cleared first, or terms read for an
    // earlier case could answer for this one, and the fields go in last because they belong to the
    // position that begin has started. The returned data are those of that position.
    TSourceData &beginWith(const Inputs &fields) {
        PDM->ClearUmZlecBuffer();
        TSourceData &s = begin(day(2025, 10, 31));
        s.ILista = s.ILista2 = 1;
        s.IPozListy = s.IPozListy2 = 10;
        Compiler.Mode = compStandard;
        put(fields);
        return s;
    }
};

TEST_F(TermsOfMandates, CountOnlyWhereTheListPaysTheContract) {
    const Inputs neither, mandate = {{TKwUmZlec, 0}}, work = {{TKwUmDzielo, 0}};
    const struct {
        int field;
        double byMandate, byWork;
    } cases[] = {{TKwUmZlec, 3000, 0},         {TKwUmDzielo, 0, 800},  {TNalSklZUSUmZlecDz, 1, 0},
                 {TNalKasaChorUmZlecDz, 0, 1}, {TPrawaAutor, 0, 1},    {TKontrMen, 1, 0},
                 {TDobrowChor, 0, 0},          {TUmWSiedzibie, 0, 0},  {TPracWlasny, 1, 1},
                 {TNalSklFPUmZlecDz, 0, 0},    {TKwUmZlecPremia, 0, 0}};
    // Every field is tried with each contract alone and with neither. The two amounts are
    // exceptions, tried just with their own contract, so the 0 in each of their rows is not
    // checked.
    for (const auto &[field, byMandate, byWork] : cases) {
        if (field != TKwUmDzielo) {
            beginWith(mandate);
            EXPECT_EQ(computed(field), byMandate) << field;
        }
        if (field != TKwUmZlec) {
            beginWith(work);
            EXPECT_EQ(computed(field), byWork) << field;
        }
        if (field != TKwUmZlec && field != TKwUmDzielo) {
            beginWith(neither);
            EXPECT_EQ(computed(field), 0) << field;
        }
    }
    TSourceData &s = beginWith({{TKwUmZlec, 0}, {TKwUmDzielo, 0}});
    // The values are dropped here; the calls matter for the flags that computing these fields
    // leaves in the source data.
    computed(TPrawaAutor), computed(TKontrMen);
    EXPECT_TRUE(s.PrawaAutor && s.KontrMen);
}

TEST_F(TermsOfMandates, RatesOfBothAddUp) {
    change(*PDM->UmZlecT, {{u"Wg_kwoty", false}, {u"Kwota", 40}, {u"Kwota2", 50}, {u"Kwota3", 60}});
    add(*PDM->RatyUmT, {{u"Ile", 10}});
    change(*PDM->UmDzieloT, {{u"Wg_kwoty", false}, {u"Kwota", 7}});
    add(*PDM->RatyUmDzT, {{u"Ile", 1}});
    beginWith({{TKwUmZlec, 0}, {TKwUmDzielo, 0}});
    // Both contracts give a first rate, 40 + 7. The other two are set for the mandate alone and
    // pass unchanged. The numbers of units, 10 and 1, don't enter into a rate.
    EXPECT_EQ(computed(TStawka), 47);
    EXPECT_EQ(computed(TStawka2), 50);
    EXPECT_EQ(computed(TStawka3), 60);
}

TEST_F(TermsOfMandates, ALinkedComponentReplacesTheAmountUnlessItIsMadeFromIt) {
    // A formula that reads the contract's amount can't also replace it, so the contract's 3000
    // stands. A formula independent of it, here 2500, takes over.
    const struct {
        QString formula;
        double paid;
    } cases[] = {{u"sys(23)*2"_s, 3000}, {u"2500"_s, 2500}};
    for (const auto &[formula, paid] : cases) {
        MmDM->SkladnikT->Locate(u"X_I"_s, basicPay);
        change(*MmDM->SkladnikT, {{u"Definicja", formula}});
        beginWith({});
        // The link is the SYS of the added component. It has to be there before the field is
        // computed, as the field looks for a component that stands for it.
        Compiler.AddSkladnik(basicPay, 0, 2500, 0, {.SYS = TKwUmZlec});
        put({{TKwUmZlec, 0}});
        double amount = 0, shown = 0;
        systemField(TKwUmZlec).Value(Compiler, amount, shown);
        EXPECT_EQ(amount, paid) << formula.toStdString();
        // Reads all installments joined by spaces, so a row left over from the first formula would
        // fail the comparison as well as a wrong amount.
        EXPECT_EQ(stored(u"SELECT Kwota FROM RatyUm"_s).join(u' '), QString::number(paid));
    }
}

// 1 % of 6,000.00 for each year, from the first contract on.
TEST_F(UnderContract, AllowanceForTheLengthOfEmploymentBeginsWithNothing) {
    // Four years at 1 % of 6000 are 240, whether a formula counts in years or, divided by 12, in
    // months.
    const struct {
        QString years;
        double afterFour;
    } formulas[] = {{u"aztr(0,0)"_s, 240},    {u"aztr(0,1)"_s, 240}, {u"aztr(0)"_s, 240},
                    {u"hztr(0,0,1)"_s, 240},  {u"hztr(0,0)"_s, 240}, {u"(aztr(1,1)/12)"_s, 240},
                    {u"(aztr(1)/12)"_s, 240}, {u"spec(1)"_s, 0}};
    std::vector<int> allowances;
    for (const auto &[years, afterFour] : formulas) {
        // Each allowance is a number of years as a percentage of basic pay, numbered in its name
        // by its place in the list.
        allowances.push_back(
            addComponent(u"Dodatek %1"_s.arg(allowances.size()), ComponentKind::fixedAllowance, 1));
        change(*MmDM->SkladnikT, {{u"Definicja", u"[%1]*%2/100"_s.arg(basicPay).arg(years)}});
    }
    // Collects the computed amounts in the order of the allowances, whatever slots of the contract
    // they occupy. Slot numbers have two digits in the field names, as in X_ISkl01 and
    // X_01Wyliczony. An allowance missing from the contract makes the result shorter, so the
    // comparison fails.
    const auto amounts = [&](int contractRow) {
        std::vector<double> all;
        for (const int allowance : allowances)
            for (int slot = 1; slot <= contract(contractRow)[u"X_SkladnikCount"].AsInteger(); ++slot)
                if (contract(contractRow)
                        .FieldByName(u"X_ISkl%1"_s.arg(slot, 2, 10, QChar(u'0')))
                        .AsInteger() == allowance)
                    all.push_back(contract(contractRow)
                                      .FieldByName(u"X_%1Wyliczony"_s.arg(slot, 2, 10, QChar(u'0')))
                                      .AsFloat());
        return all;
    };
    EXPECT_EQ(amounts(conclude(day(2020, 1, 1), 0, 6000)), std::vector(allowances.size(), 0.));
    std::vector<double> expected;
    for (const auto &formula : formulas)
        expected.push_back(formula.afterFour);
    // The change comes exactly four years after the first contract, so four full years must count
    // on that very day.
    EXPECT_EQ(amounts(addRow(tuZmiana, {{u"Data_zmiany_warunkow", day(2024, 1, 1)}})), expected);
}
