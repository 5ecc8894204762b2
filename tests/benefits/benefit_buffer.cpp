#include "benefits/benefits_module.h"
#include "benefits/sickness/benefit_codes.h"
#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list_module.h"
#include "tables/rows_by_sql.h"
#include "worktime/at_work.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

constexpr int list = 7;
const TDateTime endOfMarch = day(2024, 3, 31);

// Cards past their own rules, and the position that may claim them. Sickness lowers its pay.
class OnPayList : public AtWork {
protected:
    void SetUp() override {
        AtWork::SetUp();
        position = put(u"NPOZLIST", {{u"X_ILista", list}, {u"X_IZatrudnienie", employment()}});
        Compiler = {};
        Compiler.AddSkladnik(1, 0, 0, 0, {.POC = 1});
    }
    void TearDown() override {
        Compiler = {};
        AtWork::TearDown();
    }

    static int putCard(int benefit, TDateTime from, TDateTime to, double pay, Values more = {}) {
        const int card = putSickness(BenefitAbsence::sickness, from, to,
                                     {{u"RIP_ZASILKU", benefit},
                                      {u"WYPL_NA_KOL_L", true},
                                      {u"IL_DNI_ZAS", int(to - from) + 1},
                                      {u"ZAS_BRUTTO", Money::fromDouble(pay)}});
        for (const auto &[name, value] : more)
            updateRow(*ZDM->KartZasT, card, {{name.toString(), value}});
        return card;
    }

    static QStringList claims() {
        return stored(u"SELECT X_I_POZ_L_PD, X_I_POZ_L_WD, X_I_L, WYPL_ZA_DNI FROM KART_ZAS ORDER BY X_I"_s);
    }

    int position = 0;
};

} // namespace

TEST_F(OnPayList, APositionTakesWhatIsDueAndFree) {
    const int other = position + 1000;
    putCard(BenefitKind::sickPay80, day(2024, 3, 1), day(2024, 3, 10), 800);
    putCard(BenefitKind::sickPay80, day(2024, 3, 11), day(2024, 3, 12), 160, {{u"NIE_POMN_NA_KOL_L", true}});
    putCard(BenefitKind::sickPay80, day(2024, 3, 13), day(2024, 3, 13), 80, {{u"X_I_POZ_L_WD", other}});
    putCard(BenefitKind::sickPay80, day(2024, 3, 14), day(2024, 3, 14), 80, {{u"WYPL_NA_KOL_L", false}});
    putCard(BenefitKind::sickPay80, day(2024, 3, 15), day(2024, 3, 15), 80, {{u"X_ZAMIEN_NA_URLOP", true}});
    putCard(BenefitKind::sickPay80, day(2024, 3, 1), day(2024, 3, 10), 50, {{u"X_KORZAS", true}});
    putCard(BenefitKind::sickness80, day(2024, 3, 20), day(2024, 3, 22), 240,
            {{u"X_I_POZ_L_PD", 2'000'000'000}});
    putCard(BenefitKind::unpaid, day(2024, 3, 30), day(2024, 3, 31), 0, {{u"X_DZIEN_NIEPLATNY", true}});
    putCard(BenefitKind::sickPay80, day(2024, 4, 1), day(2024, 4, 2), 160);

    ZDM->GetKartaToBufor();
    int underFirstContract = 0;
    for (const int lap : {1, 2}) { // a computation asks in every lap
        EXPECT_EQ(ZDM->GetCHZ(list, position, endOfMarch, underFirstContract), 10 + 1 + 2) << lap;
        EXPECT_EQ(ZDM->GetDniZas(list, position, BenefitKind::sickPay80, endOfMarch), 12);
        EXPECT_EQ(ZDM->GetKwotaZas(list, position, BenefitKind::sickPay80, endOfMarch), 1010);
        EXPECT_EQ(ZDM->GetKwotaZasAll(list, position, endOfMarch), 240);
        EXPECT_EQ(ZDM->GetCHZNP(list, position, endOfMarch), 2);
        EXPECT_EQ(ZDM->GetDniZasNP(list, position, endOfMarch), 1) << "cards, not days";
    }
    EXPECT_EQ(ZDM->GetDniChor(BenefitKind::sickPay80, day(2024, 3, 2), day(2024, 4, 30)), 2 + 1 + 1 + 2);
    EXPECT_EQ(Compiler.Source.FirstChDate, day(2024, 3, 1));
    EXPECT_EQ(Compiler.Source.LastChDate, endOfMarch);

    ZDM->PutBuforToKarta();
    const QString own = QString::number(position), others = QString::number(other);
    const QString paid = own + u"|"_s + own + u"|7|"_s;
    EXPECT_THAT(claims(),
                ElementsAre(paid + u"10"_s, u"0|"_s + own + u"|7|2"_s, own + u"|"_s + others + u"|0|0"_s,
                            u"|||"_s, u"|||"_s, u"0|"_s + own + u"|7|0"_s, u"2000000000|"_s + own + u"|7|3"_s,
                            paid + u"2"_s, u"|||"_s));
    EXPECT_EQ(ZDM->GetKwotaZas(list, position, BenefitKind::sickPay80, endOfMarch), 0)
        << "the buffer is empty";

    ZDM->ClearKartaZasWypl(position);
    EXPECT_THAT(claims(), ElementsAre(u"0|0|0|"_s, u"0|0|0|"_s, u"0|"_s + others + u"|0|0"_s, u"|||"_s,
                                      u"|||"_s, u"0|0|0|"_s, u"2000000000|0|0|"_s, u"0|0|0|"_s, u"|||"_s));
}

TEST_F(OnPayList, MaternityIsToppedUpWhereTheEmploymentSaysSo) {
    putCard(BenefitKind::maternity80, day(2024, 3, 1), day(2024, 3, 31), 900,
            {{u"WYR_MAC", Money::fromDouble(100)}});
    ZDM->GetKartaToBufor();
    EXPECT_EQ(ZDM->GetCHZMac(list, position, endOfMarch), 31);
    EXPECT_EQ(ZDM->GetKwotaWyrZasMac(list, position, endOfMarch), 0);
    setEmployment({{u"Podw_macierz", true}});
    EXPECT_EQ(ZDM->GetKwotaWyrZasMac(list, position, endOfMarch), 100);
}

TEST_F(OnPayList, DaysUnderTheFirstOfTwoContractsAreToldApart) {
    sql(u"DELETE FROM UMPRACA"_s);
    putContract(day(2024, 1, 1), day(2024, 3, 25));
    putContract(day(2024, 3, 26));
    putCard(BenefitKind::sickPay80, day(2024, 3, 20), day(2024, 3, 31), 900);
    putCard(BenefitKind::sickPay80, day(2024, 4, 1), day(2024, 4, 5), 400);
    const QScopedValueRollback apart(MainVar::mainPomnChorAngaz, true);
    ZDM->GetKartaToBufor();
    int underFirst = 0;
    ZDM->GetCHZ(list, position, day(2024, 4, 30), underFirst);
    EXPECT_EQ(underFirst, 6);
    ZDM->GetKartaToBufor();
    ZDM->GetCHZ(list, position, day(2024, 3, 25), underFirst);
    EXPECT_EQ(underFirst, 0) << "nothing is due";
}

TEST_F(OnPayList, CardsAnswerOtherRules) {
    const auto card = [&](TDateTime from, TDateTime to, Values more = {}) {
        return putCard(BenefitKind::sickPay80, from, to, 100, more);
    };
    card(day(2023, 11, 2), day(2023, 11, 10));
    const int first = card(day(2024, 1, 20), day(2024, 1, 31));
    const int correction =
        card(day(2024, 1, 20), day(2024, 1, 31), {{u"X_KORZAS", true}, {u"X_I_KOR", first}});
    card(day(2024, 2, 1), day(2024, 2, 29), {{u"X_I_POZ_L_WD", position}});
    card(day(2024, 3, 1), day(2024, 3, 10));
    card(day(2024, 3, 11), day(2024, 3, 12), {{u"X_ZAMIEN_NA_URLOP", true}});

    EXPECT_EQ(ZDM->CheckL4Cont(position, endOfMarch), 2);
    EXPECT_EQ(ZDM->CheckL4Cont(position, day(2024, 2, 29)), 1);
    EXPECT_EQ(ZDM->CheckL4Cont(position + 1, day(2024, 2, 29)), 0) << "another position has paid February";
    EXPECT_EQ(ZDM->GetL4Days(position, 2024, 1), 12);
    EXPECT_EQ(ZDM->GetL4Days(position + 1, 2024, 2), 0);
    EXPECT_EQ(ZDM->GetDniChorInYearBefore(BenefitAbsence::sickness, day(2024, 2, 1)), 9 + 12 + 29);
    EXPECT_EQ(ZDM->GetDniChorInYearBefore(BenefitAbsence::sickness, day(2025, 2, 1)), 29 + 10);
    EXPECT_EQ(ZDM->CheckDayZUS(2024, 3, 10), BenefitKind::sickPay80);
    EXPECT_EQ(ZDM->CheckDayZUS(2024, 3, 11), BenefitKind::none);
    EXPECT_EQ(ZDM->FindKorZas(first), correction);
    EXPECT_EQ(ZDM->FindKorZas(correction), 0);
    EXPECT_EQ(ZDM->RspToStr(u"350"_s), u"Inne świadczenia/przerwy"_s);
    EXPECT_EQ(ZDM->RspToStr(u"333"_s), QString());
    EXPECT_THROW(ZDM->RspToStr(u"x"_s), Exception);
    EXPECT_FALSE(ZDM->IsRodzKoszt());
}

TEST_F(OnPayList, AMonthWithoutWorkIsKnown) {
    EXPECT_FALSE(ZDM->CheckMiesUrl(2024, 3)) << "no card";
    workMonth(2024, 3);
    putCard(BenefitKind::sickPay80, day(2024, 3, 1), day(2024, 3, 20), 100);
    putAbsence(TGlobalKNBuf::unpaidLeave, day(2024, 3, 21), day(2024, 3, 27));
    EXPECT_FALSE(ZDM->CheckMiesUrl(2024, 3));
    putLeave(rdUrlopWypoczynkowy, day(2024, 3, 28), day(2024, 3, 29));
    EXPECT_TRUE(ZDM->CheckMiesUrl(2024, 3));
    put(u"Bo", {{u"X_I_HISTORII", employment()}, {u"KARTA_URL_DO", day(2024, 3, 31)}});
    EXPECT_FALSE(ZDM->CheckMiesUrl(2024, 3)) << "somebody has entered the month's leave pay";
}

TEST_F(OnPayList, AMonthHasTheKindOfItsFirstLongAbsence) {
    putAbsence(TGlobalKNBuf::excused, day(2024, 3, 20), day(2024, 4, 2));
    putAbsence(TGlobalKNBuf::unpaidLeave, day(2024, 3, 11), day(2024, 3, 12));
    putAbsence(TGlobalKNBuf::militaryService, day(2024, 3, 1), day(2024, 3, 5), {{u"Anuluj", true}});
    EXPECT_EQ(ZDM->IsNieob(2024, 2), 0);
    EXPECT_EQ(ZDM->IsNieob(2024, 3), 1);
    EXPECT_EQ(ZDM->IsNieob(2024, 4), 4);
    EXPECT_EQ(ZDM->IsNieob(0, 0), 0) << "a row without a month";
}
