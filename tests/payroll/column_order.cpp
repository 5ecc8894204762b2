// People put the columns of a list into any order. The pay stays the same.

#include "payroll/interpreter/compiler.h"
#include "payroll/pay_list.h"

using namespace Qt::StringLiterals;
using namespace SysField;
using testing::HasSubstr;

namespace {

// Computes the same pay under different orders of components and fields. Each list has its own
// definition and is removed after it is read, so that two results differ by nothing but their
// order.
class ColumnOrder : public PayList {
protected:
    static int addAddition(const QString &name, const QString &formula) {
        const int id = addComponent(name, ComponentKind::oneOffPayment, 0);
        // Writes to the row on which SkladnikT stands, so it must follow addComponent directly,
        // while the new component is the current one.
        change(*MmDM->SkladnikT, {{u"Definicja", formula}});
        return id;
    }
    // Of a list with these columns.
    static std::pair<double, double> grossAndNet(const std::vector<int> &components,
                                                 const std::vector<int> &fields) {
        // Counts across calls to give each definition a name of its own, as one test makes
        // several.
        static int definitions = 0;
        const int definition =
            define(u"Kolejność %1"_s.arg(++definitions), components, fields, {{u"X_NOKART", true}});
        addList(day(2024, 5, 10), {{u"X_IDefList", definition}});
        enter();
        const auto pay = [] {
            LDM->pzlstPrzelicz(pwzlAloud);
            return std::pair(Compiler.Sys(TPlacaBrutto), Compiler.Sys(TPlacaNetto));
        };
        // The second run starts from the values that the first one left. A result that still moves
        // then wasn't settled.
        const auto computed = pay();
        EXPECT_EQ(pay(), computed) << "again";
        // All these lists pay the same employee on the same day, so a position left behind could
        // count as earlier pay in the next one.
        LDM->PozListT->Delete();
        return computed;
    }

    const std::vector<int> fromGrossToNet = {
        TWynagRazem,      TPlacaBrutto,  TPodstWymER,   TPodstWymCW,  TPrzychodBrutto,
        TSklPracZUS_E,    TSklPracZUS_R, TSklPracZUS_C, TSklPracZUS,  TPodstWymZdr,
        TKasaChorNalicz,  TKasaChor,     TKosztUzysk,   TPodstOpodat, TUlgaPodat,
        TPodatDochNalicz, TPodatDoch,    TPotrRazem,    TPlacaNetto};
};

} // namespace

TEST_F(ColumnOrder, DoesNotChangeThePay) {
    // Each of the four additions is a tenth of everything before it, so the gross is 5000 * 1.1^4
    // = 7320.50. In the reversed list each formula comes before the components it reads.
    std::vector<int> components = {basicPay};
    for (QString sum = u"[%1]"_s.arg(basicPay); components.size() < 5;
         sum += u"+[%1]"_s.arg(components.back()))
        components.push_back(addAddition(u"Dodatek %1"_s.arg(components.size()), u"(%1)/10"_s.arg(sum)));
    const auto pay = grossAndNet(components, fromGrossToNet);
    EXPECT_EQ(pay.first, 7320.5) << "four times a tenth more";
    EXPECT_EQ(grossAndNet({components.rbegin(), components.rend()}, fromGrossToNet), pay);
    EXPECT_EQ(grossAndNet(components, {fromGrossToNet.rbegin(), fromGrossToNet.rend()}), pay);
}

TEST_F(ColumnOrder, FormulasThatReadEachOtherAreComputedUntilNothingChanges) {
    // The total contains the addition made from it: a = (5000 + a) / 10 settles at 555.56.
    const int ofTotal = addAddition(u"Procent od razem"_s, u"sys(19)/10"_s);
    EXPECT_EQ(grossAndNet({basicPay, ofTotal}, fromGrossToNet).first, 5555.56)
        << "a tenth of it is the addition";

    const int rest = addComponent(u"Grosze"_s, ComponentKind::deduction, 0);
    change(*MmDM->SkladnikT, {{u"Definicja", u"sys(92)-okrd(sys(92),0)"_s}});
    const double net = grossAndNet({basicPay, rest}, fromGrossToNet).second;
    // The deduction takes what is after the decimal point, so the net is that of the same list
    // without it, cut to whole zlotys.
    EXPECT_EQ(net, std::floor(grossAndNet({basicPay}, fromGrossToNet).second));

    const int first = addAddition(u"Pierwszy"_s, u"1000"_s),
              second = addAddition(u"Drugi"_s, u"[%1]/10"_s.arg(first));
    // The table stands on the second addition, made last, and the first one is to be changed. The
    // formula can't be given earlier because it needs the id of the second.
    MmDM->SkladnikT->Locate(u"X_I"_s, first);
    change(*MmDM->SkladnikT, {{u"Definicja", u"1000+[%1]/10"_s.arg(second)}});
    // The first is 1000 plus a hundredth of itself, 1010.10, and the second a tenth of that,
    // 101.01.
    EXPECT_EQ(grossAndNet({first, second}, fromGrossToNet).first, 1111.11);

    MainVar::mainLastError.clear();
    // Now the first is 1 plus twice itself, which grows with each pass: 1, 3, 7, 15. The
    // computation has to stop by itself and name the trouble in mainLastError, cleared above so
    // that the text can't be an older one.
    change(*MmDM->SkladnikT, {{u"Definicja", u"1+20*[%1]"_s.arg(second)}});
    addList(day(2024, 5, 10),
            {{u"X_IDefList", define(u"Bez końca"_s, {first, second}, {}, {{u"X_NOKART", true}})}});
    enter();
    LDM->pzlstPrzelicz(pwzlAloud);
    EXPECT_THAT(MainVar::mainLastError.toStdString(), HasSubstr("nie mają ustalonej wartości"));
}
