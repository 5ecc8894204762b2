#include "payroll/field_position.h"

using namespace SysField;
using namespace Qt::StringLiterals;

// "Nowak" also works under a mandate and a contract for a specific work, both in October 2025.
class TermsOfMandates : public FieldPosition {
protected:
    void SetUp() override {
        FieldPosition::SetUp();
        MainVar::mainCurDate = day(2025, 10, 1);
        sign(*PDM->UmZlecT, {{u"Kwota", 3000}, {u"Zus", true}, {u"Kontrakt_menedzerski", true}});
        sign(*PDM->UmDzieloT, {{u"Kwota", 800}, {u"Prawa_autorskie", true}, {u"Kasa_chorych", true}});
    }

    static void sign(RADOTable &table, Values terms) {
        table.Reopen();
        table.Insert();
        table[u"Data_zawarcia_umowy"].SetAsDateTime(day(2025, 10, 6));
        table[u"Data_zakonczenia_pracy"].SetAsDateTime(day(2025, 10, 31));
        change(table, terms);
    }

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
    computed(TPrawaAutor), computed(TKontrMen);
    EXPECT_TRUE(s.PrawaAutor && s.KontrMen);
}

TEST_F(TermsOfMandates, RatesOfBothAddUp) {
    change(*PDM->UmZlecT, {{u"Wg_kwoty", false}, {u"Kwota", 40}, {u"Kwota2", 50}, {u"Kwota3", 60}});
    add(*PDM->RatyUmT, {{u"Ile", 10}});
    change(*PDM->UmDzieloT, {{u"Wg_kwoty", false}, {u"Kwota", 7}});
    add(*PDM->RatyUmDzT, {{u"Ile", 1}});
    beginWith({{TKwUmZlec, 0}, {TKwUmDzielo, 0}});
    EXPECT_EQ(computed(TStawka), 47);
    EXPECT_EQ(computed(TStawka2), 50);
    EXPECT_EQ(computed(TStawka3), 60);
}

TEST_F(TermsOfMandates, ALinkedComponentReplacesTheAmountUnlessItIsMadeFromIt) {
    const struct {
        QString formula;
        double paid;
    } cases[] = {{u"sys(23)*2"_s, 3000}, {u"2500"_s, 2500}};
    for (const auto &[formula, paid] : cases) {
        MmDM->SkladnikT->Locate(u"X_I"_s, basicPay);
        change(*MmDM->SkladnikT, {{u"Definicja", formula}});
        beginWith({});
        Compiler.AddSkladnik(basicPay, 0, 2500, 0, {.SYS = TKwUmZlec});
        put({{TKwUmZlec, 0}});
        double amount = 0, shown = 0;
        systemField(TKwUmZlec).Value(Compiler, amount, shown);
        EXPECT_EQ(amount, paid) << formula.toStdString();
        EXPECT_EQ(stored(u"SELECT Kwota FROM RatyUm"_s).join(u' '), QString::number(paid));
    }
}
