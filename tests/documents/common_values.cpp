// What every template can print of the rows that the host has chosen.

#include "documents/letter.h"
#include "interface/r_api_documents.h"
#include "main/data.h"

using namespace Qt::StringLiterals;

namespace {

struct CommonValues : Letter {
    void SetUp() override {
        Letter::SetUp();
        ASSERT_TRUE(RApi::CreateMakiety()) << MainVar::mainLastError.toStdString();
        addLetter();
    }

    QString line(const QString &line) { return print({line}).join(u'\f'); }
};

TEST_F(CommonValues, ComeFromTheHostsRows) {
    hire(u"Kos"_s);
    hire();
    employ(day(2024, 2, 1));
    for (const QStringView child : {u"Ala", u"Ola", u"Iga"})
        add(*PDM->DzieciT, {{u"Imie", child.toString()}, {u"Nazwisko", u"Nowak"_s}});
    PDM->DzieciT->Locate(u"Imie"_s, u"Ola"_s);

    EXPECT_EQ(line(u"#F_Nazwa#|#USR_Nazwa#|#P_Nazwisko#|#R_Imię#|#AZ_Od#"_s),
              DM->FirmT[u"Nazwa"].AsString() + u"|ADMIN|Nowak|Ola|01-02-2024"_s);
    // A walk over a master leaves its details where they were.
    EXPECT_EQ(print({u"#LOOP Pracownik#"_s, u"#P_Nazwisko# #R_Imię#"_s, u"#ENDLOOP#"_s}),
              QStringList(u"Kos Ola\nNowak Ola"_s));
    EXPECT_EQ(PDM->DzieciT[u"Imie"].AsString(), u"Ola");
}

} // namespace
