// The questionnaires for applicants and employees.

#include "documents/documents_module.h"
#include "documents/papers.h"
#include "main/data.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

constexpr int ofApplicant = 48, ofEmployee = 49;

struct StaffQuestionnaires : Papers {
    void SetUp() override {
        Papers::SetUp();
        add(*PDM->HistoriaT,
            {{u"Od", day(2010, 3, 1)}, {u"Do", day(2015, 2, 28)}, {u"Nazwa_zakladu", u"Huta <Łabędy>"_s}});
    }

    static void leaveOut(const QString &settings, std::initializer_list<QStringView> sections) {
        for (const QStringView section : sections)
            DM->WriteUserIniBool(settings, section.toString(), false);
    }
};

TEST_F(StaffQuestionnaires, SectionsMoveUpWhenOthersAreLeftOut) {
    EXPECT_THAT(print(ofEmployee),
                AllOf(HasSubstr("5. INNE DANE"), HasSubstr("6. WYKSZTAŁCENIE"),
                      HasSubstr("7. PRZEBIEG DOTYCHCZASOWEGO ZATRUDNIENIA od do nazwa zakładu rodzaj pracy "
                                "miejsce pracy 01-03-2010 28-02-2015 Huta &lt;Łabędy&gt;"),
                      HasSubstr("8. DODATKOWE"), HasSubstr("9. NUMER RACHUNKU"), HasSubstr("10. OSOBA")));
    leaveOut(u"KwestionariuszPracownik"_s, {u"Wykształcenie"});
    EXPECT_THAT(print(ofEmployee),
                AllOf(Not(HasSubstr("WYKSZTAŁCENIE")), HasSubstr("6. PRZEBIEG"), HasSubstr("7. DODATKOWE"),
                      HasSubstr("8. NUMER RACHUNKU"), HasSubstr("9. OSOBA")));

    EXPECT_THAT(print(ofApplicant), AllOf(HasSubstr("4. WYKSZTAŁCENIE"), HasSubstr("5. KWALIFIKACJE"),
                                          HasSubstr("6. PRZEBIEG"), HasSubstr("7. DODATKOWE")));
    leaveOut(u"KwestionariuszOsoba"_s, {u"Wykształcenie", u"Kwalifikacje", u"Dodatkowe"});
    EXPECT_THAT(print(ofApplicant), AllOf(HasSubstr("3. DANE KONTAKTOWE"), HasSubstr("4. PRZEBIEG"),
                                          Not(HasSubstr("KWALIFIKACJE")), Not(HasSubstr("DODATKOWE"))));
    EXPECT_EQ(RmlDM->document(ofApplicant)->Tags.find(u"#LicznikOswiadczenie#"_s)->Value.text, u"5");
}

TEST_F(StaffQuestionnaires, StatementNamesTheIdentityCardOrElseThePassport) {
    const auto statement = [](int document) {
        print(document);
        return RmlDM->document(document)->Tags.find(u"#Oświadczenie#"_s)->Value.text;
    };
    EXPECT_EQ(statement(ofEmployee), u"#AON#NIEOKREŚLONY DOKUMENT TOŻSAMOŚCI#AOF#");
    EXPECT_TRUE(statement(ofApplicant).endsWith(u". . . . ."));
    change(*PDM->PracDaneT, {{u"Paszport", u"AB1234567"_s}});
    EXPECT_EQ(statement(ofApplicant),
              u"Oświadczam, że dane zawarte w pkt.1,2 i 3 są zgodne z paszportem nr #AON#AB1234567#AOF#");
    change(*PDM->PracDaneT, {{u"Seria_i_nr_DO", u"ABC123456"_s}, {u"Organ_wydajacy_DO", u"Burmistrz <X>"_s}});
    EXPECT_EQ(statement(ofEmployee), u"Oświadczam, że dane zawarte w pkt.1 i 2 są zgodne z dowodem osobistym "
                                     u"#AON#ABC123456#AOF# wydanym przez #AON#Burmistrz &lt;X&gt;#AOF#");
    PDM->PracDaneT->ColumnRights = {{.FieldName = u"Seria_i_nr_DO"_s, .Hidden = true}};
    EXPECT_TRUE(statement(ofEmployee).contains(u"#AON#*********#AOF#"));
}

TEST_F(StaffQuestionnaires, ShowTheAccountThatGetsTheRestOfThePay) {
    change(*PDM->RachunkiT, {{u"Nr_rachunku_1", u"pierwszy"_s}, {u"Nr_rachunku_2", u"drugi"_s}});
    const struct {
        QStringView rest;
        const char *shown;
    } cases[] = {{u"1", "WŁASNYCH pierwszy 10."}, {u"2", "WŁASNYCH drugi 10."}, {u"G", "WŁASNYCH 10."}};
    for (const auto &each : cases) {
        change(*PDM->ZatrT, {{u"Reszta", each.rest.toString()}});
        EXPECT_THAT(print(ofEmployee), HasSubstr(each.shown));
    }
}

} // namespace
