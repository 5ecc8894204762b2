// How the insurer's forms name the insured person.

#include "documents/zus_information/parties.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(InsuredIdentifier, IsTheBestPaperThatThePersonHas) {
    const struct {
        PersonalPapers papers;
        InsuredIdentifier expected;
    } cases[] = {
        {{.pesel = u"850520 12340"_s, .identityCard = u"ABC 123456"_s},
         {u"PESEL"_s, u"85052012340"_s, u"PESEL"}},
        {{.identityCard = u"ABC 123456"_s, .passport = u"ZS0001234"_s},
         {u"Seria i nr. dowodu"_s, u"ABC123456"_s, u"Seria_i_nr_DO"}},
        {{.passport = u"ZS0001234"_s}, {u"Brak"_s, u"00000000000"_s}},
        {{.hasIdentityCard = false, .pesel = u"99-99"_s, .passport = u"P1"_s},
         {u"PESEL"_s, u"99-99"_s, u"PESEL"}},
        {{.hasIdentityCard = false, .identityCard = u"ABC123456"_s, .passport = u"FB 012345678"_s},
         {u"Paszport"_s, u"FB 012345"_s, u"Paszport"}},
        {{.hasIdentityCard = false, .otherDocument = u"TIN 1234567"_s},
         {u"Nr dokumentu"_s, u"TIN 12345"_s, u"NrDokNIP"}},
        {{.hasIdentityCard = false}, {u"Brak"_s, u"00000000000"_s}},
    };
    for (const auto &each : cases) {
        const InsuredIdentifier found = insuredIdentifier(each.papers);
        EXPECT_EQ(found, each.expected) << found.kind.toStdString() << ' ' << found.number.toStdString();
    }
}
