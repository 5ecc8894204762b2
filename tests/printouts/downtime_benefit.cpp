// Applications for the downtime benefit: which of the firm's and the contractor's data they show.

#include "printouts/zus_forms/downtime_benefit.h"

#include "main/data.h"
#include "personnel/staff.h"
#include "platform/system/format_date.h"
#include "support/page_text.h"

using namespace Qt::StringLiterals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

// Prepares a firm and one contractor; the helpers print a form for them and return the readable
// text of one page. In that text an empty field leaves its label directly followed by the next
// label, which is how the tests below recognise missing data.
class DowntimeBenefit : public Staff {
protected:
    void SetUp() override {
        Staff::SetUp();
        // The ampersand, the small letters and the dashes in the NIP are there to be changed: the
        // form shows KOWAL &amp; SYN and 5260001246.
        change(*DM->FirmT, {{u"RodzajPodatnika", 2},
                            {u"Nazwa", u"Kowal & Syn"_s},
                            {u"NazwaPP", QString()},
                            {u"NIP", u"526-000-12-46"_s},
                            {u"Regon", u"000331501"_s},
                            {u"Telefon", u"22 111 22 33"_s}});
        hire(u"Żółć", u"Łucja");
    }

    // Returns the first page. The file name holds the number in four digits and then the page, so
    // 77 gives 00771.
    static std::string application(bool isMandate = false) {
        QString path;
        PDM->ZUS_RSP_C_Druk(77, isMandate, path);
        EXPECT_TRUE(path.endsWith(u"/_rsp_c00771.htm"_s)) << path.toStdString();
        return readable(pageIn(path));
    }
    // Printing reports the path of the first page, so that of the second is derived from it by its
    // last digit.
    static std::string secondPage(bool isMandate = false) {
        QString path;
        PDM->ZUS_RSP_C_Druk(77, isMandate, path);
        return readable(pageIn(path.replace(u"771.htm"_s, u"772.htm"_s)));
    }
    // The number 12345 is cut to its first four digits, and the page number 1 follows: 12341.
    static std::string furtherApplication() {
        QString path;
        PDM->ZUS_RSP_CK_Druk(12345, true, path);
        EXPECT_TRUE(path.endsWith(u"/_rsp_ck12341.htm"_s)) << path.toStdString();
        return readable(pageIn(path));
    }
};

} // namespace

TEST_F(DowntimeBenefit, AFirmIsKnownByItsFirstIdentifierAlone) {
    // The firm has a REGON as well, but its field stays empty beside the NIP.
    const auto firm =
        HasSubstr("NIP 5260001246 REGON PESEL Imię Nazwisko Nazwa skrócona KOWAL &amp; SYN Ulica");
    EXPECT_THAT(application(), AllOf(firm, HasSubstr("Telefon 22 111 22 33")));
    EXPECT_THAT(furtherApplication(), HasSubstr("Nazwa skrócona KOWAL &amp; SYN III. Oświadczenie"));
    // Without a NIP the REGON moves up as the first identifier that is filled.
    change(*DM->FirmT, {{u"NIP", QString()}});
    EXPECT_THAT(application(), HasSubstr("NIP REGON 000331501 PESEL Imię"));

    const FirmIdentifiers all{u"1"_s, u"2"_s, u"3"_s}, onlyNip{u"1"_s, {}, {}};
    EXPECT_EQ(leadingIdentifier(all), onlyNip);
}

TEST_F(DowntimeBenefit, ANaturalPersonsFirmIsItsOwner) {
    change(*DM->FirmT, {{u"RodzajPodatnika", 0}});
    // A row of another kind, with a NIP of its own that must not reach the form. The owner is the
    // row whose Rodzaj is 1.
    add(*DM->OwnerT, {{u"Nazwisko", u"Pomocnik"_s}, {u"Rodzaj", 2}, {u"NIP", u"1111111111"_s}});
    add(*DM->OwnerT, {{u"Nazwisko", u"Kowal"_s},
                      {u"Imie", u"Jan"_s},
                      {u"Rodzaj", 1},
                      {u"PESEL", u"85052012340"_s},
                      {u"Telefon", u"600 700 800"_s}});
    // Puts the cursor on the wrong row on purpose: printing has to find the owner itself and, as
    // checked below, leave the cursor where it was.
    DM->OwnerT->First();
    EXPECT_THAT(application(), AllOf(HasSubstr("NIP REGON PESEL 85052012340 Imię JAN Nazwisko KOWAL Nazwa"),
                                     HasSubstr("Telefon 600 700 800")));
    EXPECT_EQ(DM->OwnerT[u"Nazwisko"].AsString(), u"Pomocnik"_s);
    // Moves to Kowal's row, because change works on the current one.
    DM->OwnerT->Last();
    // The NIP now comes before the PESEL, and the second setting brings back the firm's telephone
    // in place of the owner's.
    change(*DM->OwnerT, {{u"NIP", u"526-000-12-46"_s}, {u"DrukAdresSiedziby", true}});
    EXPECT_THAT(application(),
                AllOf(HasSubstr("NIP 5260001246 REGON PESEL Imię JAN"), HasSubstr("Telefon 22 111 22 33")));
}

TEST_F(DowntimeBenefit, AContractorWithoutPeselShowsADocument) {
    change(*PDM->PracDaneT,
           {{u"Paszport", u" ab<1> "_s}, {u"Data_urodzenia", day(1990, 2, 1)}}); // which begins a PESEL
    change(*PDM->AdresT, {{u"M_Miejscowosc", u"Łódź"_s}, {u"M_E_mail", u"lucja@example.com"_s}});
    // The passport is trimmed, put in capitals and escaped, while the PESEL field stays empty
    // although the birth date is known.
    EXPECT_THAT(application(),
                AllOf(HasSubstr("PESEL Rodzaj, seria i numer dokumentu potwierdzającego tożsamość "
                                "PASZPORT AB&lt;1&gt; Jeśli"),
                      HasSubstr("Miejscowość ŁÓDŹ Nazwa państwa Podaj")));
    // The passport stays in the row, but a PESEL makes the document unnecessary.
    change(*PDM->PracDaneT, {{u"PESEL", u"85052012340"_s}});
    EXPECT_THAT(furtherApplication(),
                AllOf(HasSubstr("PESEL 85052012340 Rodzaj, seria i numer dokumentu potwierdzającego "
                                "tożsamość Jeśli"),
                      HasSubstr("Numer telefonu Podaj"), HasSubstr("Adres e-mail LUCJA@EXAMPLE.COM")));
    // Links the personal rows to candidates; the form must still show the contractor's PESEL. The
    // link is undone before the next step.
    PDM->linkPersonalRowsToCandidates(true); // a host looks at them
    EXPECT_THAT(furtherApplication(), HasSubstr("PESEL 85052012340 Rodzaj"));
    PDM->linkPersonalRowsToCandidates(false);
    // A hidden column prints as eleven asterisks, as many as a PESEL has digits, so the form shows
    // that a value exists without revealing it.
    PDM->PracDaneT->ColumnRights = {{.FieldName = u"PESEL"_s, .Hidden = true}};
    EXPECT_THAT(furtherApplication(), HasSubstr("PESEL *********** Rodzaj"));
}

TEST_F(DowntimeBenefit, TheSecondPageTellsOfTheContractAndTheAccountForPay) {
    employ(day(2024, 1, 1));
    // The contract has no end, so "data do" is followed directly by the form's own "dd".
    add(*PDM->UmDzieloT, {{u"Data_zawarcia_umowy", day(2024, 3, 4)},
                          {u"Data_rozpoczecia_pracy", day(2024, 3, 5)},
                          {u"Data_zakonczenia_pracy", Variant()}});
    // The form drops the country letters and blanks, which leaves the 26 digits.
    change(*PDM->RachunkiT, {{u"Nr_rachunku_2", u"PL61 1090 1014 0000 0712 1981 2874"_s}});
    // The choice "2" goes with the account in Nr_rachunku_2.
    change(*PDM->ZatrT, {{u"Reszta", u"2"_s}});
    EXPECT_THAT(secondPage(),
                AllOf(HasSubstr("cywilnoprawną 61109010140000071219812874 III."),
                      HasSubstr("Data zawarcia umowy 04032024 dd"), HasSubstr("data od 05032024 dd"),
                      HasSubstr("data do dd"), HasSubstr("1 X umowa o dzieło"),
                      HasSubstr("Data " + formatDateTime(u"ddmmyyyy", today()).toStdString())));
    // With "1" the second account must not be printed in its place, so the field stays empty. The
    // flag passed below moves the cross from the contract for a work to the mandate.
    change(*PDM->ZatrT, {{u"Reszta", u"1"_s}});
    EXPECT_THAT(secondPage(true), AllOf(HasSubstr("cywilnoprawną III."), HasSubstr("X umowa zlecenia"),
                                        Not(HasSubstr("X umowa o dzieło"))));
}
