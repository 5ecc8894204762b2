// The forms of offices: numbers in boxes, certificates for work abroad, applications for health cards.

#include "documents/documents_module.h"
#include "documents/engine/boxes.h"
#include "documents/official_forms/posting_period.h"
#include "documents/official_forms/workplaces.h"
#include "documents/papers.h"
#include "hr/administration_module.h"
#include "interface/r_api_editing.h"
#include "main/data.h"
#include "main/firms/current_firm.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::Not;

namespace {

// The style's letter is a pattern with %1 for the character, and a space or tab yields an empty
// box. "<" is escaped but still takes one box.
TEST(Boxes, HoldACharacterEach) {
    // Cuts a row down to the contents of its cells: the tail behind the last closing tag is
    // dropped, then everything up to the last ">" in each piece.
    const auto cells = [](const TagText &row) {
        QStringList texts = row.text.split(u"</TD>"_s);
        texts.removeLast();
        for (QString &text : texts)
            text.remove(0, text.lastIndexOf(u'>') + 1);
        return texts.join(u'|').toStdString();
    };
    const BoxStyle style{.width = 20, .height = 20, .letter = u"%1"};
    EXPECT_EQ(cells(boxes(u"52 <\t"_s, style)), "5|2|&nbsp;|&lt;|&nbsp;");
    // Given a number of boxes, longer text is cut and shorter text is filled up with empty boxes.
    EXPECT_EQ(cells(boxes(u"12345"_s, 3, style)), "1|2|3");
    EXPECT_EQ(cells(boxes(u"1"_s, 3, style)), "1|&nbsp;|&nbsp;");
}

TEST(PostingPeriods, EndWithTheContractInForce) {
    const TDateTime today = day(2024, 6, 14), began = day(2020, 1, 1), ends = day(2024, 12, 31);
    const PostingContract open = {.workBegins = began, .from = began},
                          fixedTerm = {.workEnds = ends, .from = day(2024, 1, 1), .to = ends, .kind = 1},
                          termination = {.from = day(2024, 5, 1), .to = day(2024, 5, 31), .type = 3},
                          nextYears = {.workBegins = day(2025, 1, 1),
                                       .workEnds = day(2025, 6, 30),
                                       .from = day(2025, 1, 1),
                                       .to = day(2025, 6, 30),
                                       .kind = 1};
    // The beginning comes from workBegins, so a lone fixed term without it yields 0. The end comes
    // from the contracts that have begun by June 2024: next year's doesn't move 31 December, and a
    // termination to 31 May ends the period though today is past it. A future contract supplies
    // the dates when no other has begun.
    const struct {
        std::vector<PostingContract> contracts;
        TDateTime from, to;
    } cases[] = {
        {{}, 0, 0},
        {{open}, began, 0},
        {{open, fixedTerm}, began, ends},
        {{open, fixedTerm, nextYears}, began, ends},
        {{open, termination}, began, day(2024, 5, 31)},
        {{fixedTerm}, 0, ends},
        {{nextYears, nextYears}, day(2025, 1, 1), day(2025, 6, 30)},
    };
    for (const auto &[contracts, from, to] : cases) {
        const PostingPeriod period = postingPeriod(contracts, today);
        EXPECT_EQ(period.from, from) << contracts.size();
        EXPECT_EQ(period.to, to) << contracts.size();
    }
}

TEST(UnitAddresses, LeaveOutWhatIsntKnown) {
    // The fields go in by position. The fifth, when filled, replaces the sixth behind the postal
    // code. Without a street the sixth stands before the house number; if that is missing too, the
    // text is empty. With neither fifth nor sixth, the postal code is left out as well.
    const struct {
        UnitAddress unit;
        QStringView text;
    } cases[] = {
        {{u"Polna"_s, u"5"_s, u"2"_s, u"00-950"_s, {}, u"Warszawa"_s}, u"Polna 5 2, 00-950 Warszawa"},
        {{u"Polna"_s, u"5"_s, {}, u"00-950"_s, u"Ursus"_s, u"Warszawa"_s}, u"Polna 5, 00-950 Ursus"},
        {{{}, u"7"_s, {}, u"05-300"_s, {}, u"Wola"_s}, u"Wola 7, 05-300 Wola"},
        {{u"Polna"_s, {}, {}, u"00-950"_s, {}, {}}, u"Polna"},
        {{{}, u"5"_s, {}, u"00-950"_s, u"Ursus"_s, {}}, u""},
    };
    for (const auto &[unit, text] : cases)
        EXPECT_EQ(unit.text(), text);
}

using OfficialForms = Papers;

TEST_F(OfficialForms, ApplicationsNameTheDocumentOfWhoHasNoPesel) {
    change(*DM->FirmT, {{u"NIP", u"526-000-12-46"_s}});
    // The cases run on one record and add up: in the second the passport is still there, yet the
    // identity card is named. In the third the kind of foreigner outweighs both. Spaces inside a
    // number are dropped.
    const struct {
        Values person;
        const char *shown;
    } cases[] = {
        {{{u"Paszport", u"ZS 123"_s}}, "Paszport, ZS123"},
        {{{u"Seria_i_nr_DO", u"ABC 123456"_s}}, "Dowód osobisty, ABC123456"},
        {{{u"Cudzoziemiec", 2}, {u"NrDokNIP", u"A<B"_s}}, "karta tymczasowego pobytu, A&lt;B"},
    };
    for (const auto &[person, shown] : cases) {
        change(*PDM->PracDaneT, person);
        for (const int application : {156, 164})
            EXPECT_THAT(print(application), HasSubstr(shown));
    }
    // With a PESEL known, the residence card of the last case must go. The forms write the same
    // NIP differently: 156 gives the dashes boxes of their own, 164 takes the digits alone.
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}});
    EXPECT_THAT(print(156), AllOf(HasSubstr("PESEL 8 5 0 5 2 0 1 2 3 4 0"), Not(HasSubstr("karta")),
                                  HasSubstr("NIP 5 2 6 - 0 0 0 - 1 2 - 4 6")));
    EXPECT_THAT(print(164), HasSubstr("NIP 5 2 6 0 0 0 1 2 4 6"));
    EXPECT_THAT(print(156, 2), HasSubstr("NIP 5 2 6"));

    PDM->PracDaneT->ColumnRights = {{.FieldName = u"PESEL"_s, .Hidden = true}};
    for (const int application : {156, 164})
        EXPECT_THAT(print(application), HasSubstr("PESEL * * * * * * * * * * *"));
}

TEST_F(OfficialForms, HideNumbersThatTheUserMayNotRead) {
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}});
    PDM->PracDaneT->ColumnRights = {{.FieldName = u"PESEL"_s, .Hidden = true}};
    // These papers write the number without boxes, so the stars stand together.
    for (const int paper : {58, 136, 165})
        EXPECT_THAT(print(paper), AllOf(HasSubstr("***********"), Not(HasSubstr("85052012340"))));
}

TEST_F(OfficialForms, AccidentReportChoosesBetweenIdentityCardAndPassport) {
    // Both documents are filled in, so the value of Cudzoziemiec alone decides: 0 and 3 lead to
    // the identity card, 1, 2 and 4 to the passport.
    change(*PDM->PracDaneT,
           {{u"Seria_i_nr_DO", u"ABC123456"_s}, {u"Paszport", u"ZS123"_s}, {u"PESEL", u"85052012340"_s}});
    const auto shown = [](int foreigner) {
        change(*PDM->PracDaneT, {{u"Cudzoziemiec", foreigner}});
        return print(126);
    };
    for (const int citizen : {0, 3})
        EXPECT_THAT(shown(citizen), HasSubstr("8 5 0 5 2 0 1 2 3 4 0 Dowód osobisty ABC123456"));
    for (const int foreigner : {1, 2, 4})
        EXPECT_THAT(shown(foreigner), HasSubstr("8 5 0 5 2 0 1 2 3 4 0 Paszport ZS123"));
}

// Each employer may be a firm of its own. A form never shows one's name and the other's numbers.
TEST_F(OfficialForms, ShowTheNumbersOfTheEmployeesOwnFirm) {
    change(*DM->FirmT, {{u"NIP", u"1111111111"_s}});
    // The row goes in by SQL, past the open table, which has to be reopened to show it. The chosen
    // firm is read after that, for the comparison at the end.
    ExecQuery(u"INSERT INTO FIRM (X_I, Nazwa, NazwaPelna, NIP, Regon) "
              "VALUES (77, 'Huta', 'Huta', '2222222222', '333')"_s,
              true, 60);
    DM->FirmT->ForceReopen();
    const QString chosen = DM->FirmT[u"Nazwa"].AsString();
    change(*PDM->PracownikT,
           {{u"X_IPracodawcy", add(*BDM->PracodawcyT, {{u"Pracodawca", u"Huta"_s}, {u"X_IFirma", 77}})}});
    const QScopedValueRollback employersAreFirms(MainVar::mainPracAsFirm, true);
    EXPECT_THAT(print(164), HasSubstr("NIP 2 2 2 2 2 2 2 2 2 2 REGON 3 3 3 Nazwa Huta"));
    EXPECT_THAT(print(126), HasSubstr("Huta 2 2 2 2 2 2 2 2 2 2"));
    // Printing another firm's numbers must not leave the host on that firm's record.
    EXPECT_EQ(DM->FirmT[u"Nazwa"].AsString(), chosen);
}

TEST_F(OfficialForms, AreRefusedWhileTheDetailsShowSomebodyElse) {
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}});
    hire(u"Kowal", u"Jan");
    const int employees = int(PDM->PracownikT->Tag);
    ASSERT_TRUE(PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s));
    // From here the detail tables stay on their employee while the main table moves. Printing
    // still works as long as both mean the same person.
    ASSERT_TRUE(RApi::TableDisableMasterDetail(employees, true));
    EXPECT_THAT(print(156), HasSubstr("PESEL 8 5 0 5 2"));
    ASSERT_TRUE(PDM->PracownikT->Locate(u"Nazwisko"_s, u"Kowal"_s));
    QString file;
    // Now the main table stands on the second employee and the details on the first. Each form
    // must fail with a message instead of putting one's name beside the other's PESEL.
    for (const int form : {125, 126, 133, 134, 136, 140, 150, 151, 156, 164}) {
        EXPECT_FALSE(RApi::PreviewMakieta(form, {}, {}, file)) << form;
        EXPECT_TRUE(MainVar::mainLastError.contains(u"wybranego rekordu tabeli PRACOWNICY")) << form;
    }
    ASSERT_TRUE(RApi::TableDisableMasterDetail(employees, false));
    EXPECT_THAT(print(156), AllOf(HasSubstr("Kowal"), Not(HasSubstr("8 5 0 5 2"))));
}

TEST_F(OfficialForms, PutNoSlashBehindAHouseWithoutFlats) {
    change(*DM->FirmT, {{u"Ulica", u"Polna"_s}, {u"Nr_domu", u"5"_s}});
    EXPECT_THAT(print(133), HasSubstr("Ulica: Polna Nr: 5 Skrytka"));
    EXPECT_THAT(print(136, 2), HasSubstr("Polna 5 PL"));
    // Only the flat is added; street and house number remain from the change above.
    change(*DM->FirmT, {{u"Nr_lokalu", u"2"_s}});
    EXPECT_THAT(print(133), HasSubstr("Ulica: Polna Nr: 5/2 Skrytka"));
    EXPECT_THAT(print(136, 2), HasSubstr("Polna 5/2 PL"));
}

TEST_F(OfficialForms, HealthCardOfAFamilyMemberAsksForHisBirthday) {
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}});
    add(*PDM->DzieciT, {{u"Imie", u"Ola"_s}, {u"Nazwisko", u"Kos"_s}, {u"Data_urodzenia", day(2015, 3, 5)}});
    // The child has no PESEL here, so the birthday is shown. The employee's card 125 leaves that
    // field empty with a PESEL known, while 151 prints the date regardless.
    EXPECT_THAT(print(134), HasSubstr("1.2 Data urodzenia 1) 05-03-2015 1.3 Imię (imiona) Ola"));
    EXPECT_THAT(print(125), HasSubstr("1.2 Data urodzenia 1) 1.3 Imię Anna"));
    EXPECT_THAT(print(151), HasSubstr("1.2 Data urodzenia 20-05-1985"));
}

struct CertificateA1 : OfficialForms {
    // Returns the key of the new unit, to be put into X_IDzial. The certificate prints P_Nazwa,
    // the employer, and not the unit's own Nazwa.
    static int addUnit(RADOTable &units, QStringView name, QStringView employer, QStringView street) {
        return add(
            units,
            {{u"Nazwa", name.toString()}, {u"P_Nazwa", employer.toString()}, {u"Ulica", street.toString()}});
    }
    // He belonged there in that period.
    static void remember(int unit, TDateTime from, TDateTime to) {
        // A dated value of X_IDzial for the employment on which ZatrT stands at the moment. The
        // unit's key goes in as text.
        ExecQuery(u"INSERT INTO FIELDHIST ([X_TableName],[X_FieldName],[X_IRec],[Value],[Od],[Do]) "
                  "VALUES ('HISTORIA','X_IDzial',:Employment,:Unit,:From,:To)"_s,
                  {{u"Employment"_s, PDM->ZatrT[u"X_I"].AsInteger()},
                   {u"Unit"_s, QString::number(unit)},
                   {u"From"_s, Variant::dateTime(from)},
                   {u"To"_s, Variant::dateTime(to)}},
                  false, 60);
    }
};

TEST_F(CertificateA1, ShowsThePeriodOfTheContracts) {
    EXPECT_THAT(print(136), HasSubstr("________"));
    conclude(day(2024, 2, 1), day(2024, 12, 31));
    EXPECT_THAT(print(136), AllOf(HasSubstr("01-02-2024"), HasSubstr("31-12-2024")));
}

TEST_F(CertificateA1, NamesTheInsurerAndMarksTemporaryWorkers) {
    EXPECT_THAT(print(136, 3), HasSubstr("________"));
    const int branch = add(
        *DM->tblZusy,
        {{u"PELNANAZWA", u"I Oddział w Warszawie"_s},
         {u"KOD", u"390000"_s},
         {u"ADRES",
          u"ul. Czerniakowska 16\r\n00-701 Warszawa\r\nTel: 22 623 30 00, 22 623 30 01 Fax: 22 623 30 02"_s}});
    change(*DM->FirmT, {{u"X_IOddzialZUS", branch}});
    // The address is taken apart: "ul." is dropped, the town comes before its code and the fax
    // before the telephone, of which the first of two is kept.
    EXPECT_THAT(print(136, 3), HasSubstr("I Oddział w Warszawie Czerniakowska 16 Warszawa 00-701 PL 390000 "
                                         "22 623 30 02 22 623 30 00 ________"));
    add(*DM->tblZusy, {{u"PELNANAZWA", u"II Oddział w Warszawie"_s}});
    // The table now stands on the second branch, in the middle of an edit. The certificate must
    // find the firm's own branch without ending that edit.
    DM->tblZusy->Edit(); // a host may yet cancel it
    EXPECT_THAT(print(136, 3), HasSubstr("I Oddział w Warszawie Czerniakowska"));
    EXPECT_TRUE(DM->tblZusy->Editing());

    const auto isMarked = [] {
        print(136);
        return RmlDM->document(136)->Tags.find(u"#Oddelegowany_3_1#"_s)->Value.text == u"#Pole_wyboru_x#";
    };
    // The employee's flag alone isn't enough; the firm has to be a temporary work agency too.
    change(*PDM->ZatrT, {{u"Tymczasowy", true}});
    EXPECT_FALSE(isMarked());
    change(*DM->FirmT, {{u"Rodzaj_jednostki", int(UnitKind::temporaryWorkAgency)}});
    EXPECT_TRUE(isMarked());
}

TEST_F(CertificateA1, ShowsTheUnitsOfTheEmploymentAndItsHistory) {
    const int current = addUnit(*PDM->DzialT, u"Montaż", u"Montaż sp. z o.o.", u"Polna"),
              earlier = addUnit(*PDM->DzialT, u"Serwis", u"Serwis S.A.", u"Leśna"),
              nameless = addUnit(*PDM->DzialT, u"Biuro", u"", u"Krótka"),
              past = addUnit(*PDM->DzialT, u"Skład", u"Skład S.A.", u"Długa");
    change(*PDM->ZatrT, {{u"X_IDzial", current}});
    remember(nameless, day(2024, 1, 1), day(2024, 12, 31));
    remember(earlier, day(2024, 1, 1), day(2024, 12, 31));
    remember(past, day(2023, 1, 1), day(2023, 12, 31));
    // The current unit comes first, then the earlier one. The unit without an employer's name is
    // passed over although its dates equal the earlier one's, and so is the one whose time ended
    // in 2023.
    EXPECT_THAT(print(136, 2), HasSubstr("Montaż sp. z o.o. Serwis S.A. ________ Polna Leśna ________"));
    for (const bool hasBranches : {false, true}) {
        const QScopedValueRollback extended(MainVar::mainExDzial, hasBranches);
        EXPECT_EQ(Workplaces::ofEmployment().earlier.employer, u"Serwis S.A.");
    }
    // Without a current unit no earlier one is named, though the history is still there.
    change(*PDM->ZatrT, {{u"X_IDzial", 0}});
    EXPECT_EQ(Workplaces::ofEmployment().earlier.employer, u"");
}

} // namespace
