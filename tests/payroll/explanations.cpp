// The texts that explain a position: pairs that other programs read by their keys and order.

#include "payroll/explanations/explanation_groups.h"
#include "payroll/explanations/explanation_text.h"
#include "payroll/interpreter/source_data.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::Not;

namespace {

template <typename... Further>
std::string written(void (*group)(ExplanationText &, const TSourceData &, Further...),
                    const TSourceData &Source, const std::type_identity_t<Further> &...further) {
    ExplanationText text;
    group(text, Source, further...);
    return text.text().toStdString();
}

} // namespace

TEST(Explanations, ListEachComponentWithItsNumber) {
    TSourceData Source;
    Source.SDArrInfoSkl = {{.ISkl = 17, .Wz = Money::fromInteger(1234), .Wsp = 0.5}, {.ISkl = 4}};
    const std::string text = written(explainComponents, Source);
    EXPECT_THAT(text, testing::StartsWith("arrWz17=1\u00A0234,00|arrNom17=0,00|arrWsp17=0,50|"));
    EXPECT_EQ(std::ranges::count(text, '|'), 2 * 29);
    EXPECT_THAT(text, HasSubstr("|arrNDP_KAL17=0|arrNDP17=0|arrDNP3017=0|"));
}

TEST(Explanations, NameTheMonthsOfEachSpan) {
    TSourceData Source;
    Source.WPU[7] = true;
    Source.UW.AKTM = 5;
    Source.UW.BO[1] = true;
    Source.UW.spans[last3Months].MC = {4, 3, 2};
    Source.UW.spans[last3Months].DP = 20.5;
    Source.UW.spans[last12Months].MC[11] = 12;
    Source.UW.spans[lastXMonths].MC[4] = 9;
    Source.UW.spans[lastXMonths].MC[11] = 2;
    Source.UW.SRAM = 3;
    const std::string text = written(explainLeavePay, Source);
    for (const char *pairs :
         {"urlWPU1=|urlWPU6=t|urlWPU9=|", "urlAKTM=maj|",
          "urlMC13Mc=16711680|urlMC13M=kwiecień|urlMC23Mc=255|urlMC23M=marzec|urlMC33Mc=16711680|urlMC33M="
          "luty|"
          "urlDP3M=20|urlNDP3M=0|urlA13M=0,00|urlSRA13M=0,00|urlA33M=0,00|urlSRA33M=0,00|urlA43M=0,00|"
          "urlSRA43M=0,00|urlSR3M=0,00|urlMC16M=|",
          "urlMC112M=|urlMC1212M=grudzień|", "urlMC13T.Caption=|urlMC123T.Caption=|",
          "urlMC1XM=wrzesień|urlMC12XM=luty|", "urlSR_XM=0,00|urlMC13MA=|",
          "urlNDP3MA=0|urlA33MA=0,00|urlSRA33MA=0,00|urlSR_3MA=0,00|urlSRXM=0,00|urlSRAM=3,00|urlSRUW=3,00|"})
        EXPECT_THAT(text, HasSubstr(pairs));
}

// Readers find some values of the equivalent under the keys of other spans.
TEST(Explanations, KeepTheKeysOfTheEquivalent) {
    TSourceData Source;
    Source.EU.spans[last12Months].MC = {7};
    Source.EU.spans[last3FourMonths].S = 33;
    Source.EU.spans[lastXMonths].S = 44;
    Source.EU.spans[last4Quarters].A1AM = 55;
    const std::string text = written(explainLeaveEquivalent, Source);
    for (const char *pairs :
         {"ekwMC1c=16711680|ekwMC1=|ekwMC2c=",
          "ekwA1AM=0,00|ekwA13M=0,00|ekwA3AM=0,00|ekwA33M=0,00|ekwDP3M=0|"
          "ekwSDAM3=0,00|ekwSD3M=0,00|ekwNDP3M=0|ekwSRNDP3M=0,00|ekwS3M=0,00|"
          "ekwA1AM6=0,00|", // no months of the last six
          "ekwS6M=0,00|ekwMC16M=lipiec|ekwMC66M=|ekwA1AM12=", "ekwSDAM3t=0,00|ekwSD3T=",
          "ekwSXM=33,00|ekwMC13MA=|", "ekwMC33MA=|ekwA3AM=0,00|ekwA33MA=", "ekwSDAM3MA=0,00|",
          "|ekwA1AMXM=55,00|ekwA1XM=", "ekwSXM=44,00|ekwWSP=0,00|ekwSDEK=0,00|"})
        EXPECT_THAT(text, HasSubstr(pairs));
}

TEST(Explanations, CountHundredthsAndTheFontsTick) {
    TSourceData Source;
    Source.PO_OB = true;
    Source.UWT.months[1] = {.M = 3, .Y = 2024, .DP = 5, .GP = 480, .A11 = 12.34};
    Source.Hours[0][10] = u"8:00"_s;
    EXPECT_THAT(written(explainContributionsAndTax, Source), HasSubstr("podD19=0,00|podOB=ü|podPO=|podUP="));
    EXPECT_EQ(written(explainTemporaryWork, Source),
              "tmpUWTY2=2024|tmpUWTM2=3|tmpUWTDP2=5|tmpUWTGP2=480|tmpUWTA112=1234|tmpUWTA122=0|");
    EXPECT_THAT(written(explainDaysAndHours, Source), HasSubstr("|hours09=|hours010=8:00|"));
    EXPECT_THAT(written(explainPosting, Source, u"EUR"_s), HasSubstr("delDietaWaluta=EUR|"));
}
