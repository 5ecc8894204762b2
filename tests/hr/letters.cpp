// Messages and requests for consent, and the employees who get them.

#include "hr/administration_module.h"
#include "interface/r_api_modules.h"
#include "personnel/staff.h"
#include "tables/field_crypt.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

using Letters = Staff;

// The three tables of one kind of letter: the letters, the rows of those they are sent to, and the
// letters as the current employee receives them. Messages and consents go through the same steps
// by way of it.
struct Letter {
    RADOTable &letters, &addressees, &received;
};

} // namespace

TEST_F(Letters, GoTogetherWithTheRowsOfTheirAddressees) {
    const int nowak = hire(), kot = hire(u"Kot", u"Jan");
    for (const auto &[letters, addressees, received] :
         {Letter{*BDM->KomunikatyT, *BDM->KomPracownicyT, *BDM->KomunikatyPracT},
          Letter{*BDM->ZgodyT, *BDM->ZgodPracownicyT, *BDM->ZgodyPracT}}) {
        SCOPED_TRACE(letters.TableName.toStdString());
        // Has a row for Kot too, which must outlive the deletion of the second letter.
        const int other = add(letters, {{u"Tytul", u"Inny"}});
        add(addressees, {{u"X_I_PRAC", kot}});
        // The blanks around the title are cut off when it is stored, as the joined text below
        // shows.
        const int letter = add(letters, {{u"Tytul", u"  Uwaga "}, {u"Tresc", u"Jutro"}});
        add(addressees, {{u"X_I_PRAC", nowak}});
        add(addressees, {{u"X_I_PRAC", kot}});

        addressees.ForceReopen();
        // Kot comes first though Nowak was added before him, so the rows are in order of name.
        EXPECT_EQ(addressees[u"NazwiskoImie"].AsString(), u"Kot Jan"_s);
        received.Reopen();
        EXPECT_EQ(received[u"Tytul"].AsString(), u"Inny"_s)
            << "of the current employee, in the order of entry";
        received.Last();
        EXPECT_EQ(received[u"Tytul"].AsString() + received[u"Tresc"].AsString(), u"UwagaJutro"_s);

        // The filter hides Kot's row of the letter about to be deleted. That row must go as well,
        // or it would be left without a letter.
        addressees.SetFilter(u"X_I_PRAC=%1"_s.arg(nowak), {}); // a host's
        ASSERT_TRUE(letters.Locate(u"X_I"_s, letter));
        letters.Delete();
        EXPECT_THAT(stored(u"SELECT X_I_KOM, X_I_PRAC FROM "_s + addressees.TableName),
                    ElementsAre(u"%1|%2"_s.arg(QString::number(other), QString::number(kot))));
    }
}

TEST_F(Letters, ShowCodedNamesPlain) {
    RApi::CloseDaneXTables();
    setFieldKey("0123456789abcdefghijklmnopqrstuvwxyz0123456789abcdefghijklmnopqrstuvwxyz");
    // The key would otherwise stay in force for the tests that follow.
    const Finally plainAgain([] { setFieldKey({}); });
    const int employee = hire();
    add(*BDM->KomunikatyT, {{u"Tytul", u"Uwaga"}});
    add(*BDM->KomPracownicyT, {{u"X_I_PRAC", employee}});
    BDM->KomPracownicyT->ForceReopen();
    EXPECT_EQ(BDM->KomPracownicyT[u"NazwiskoImie"].AsString(), u"Nowak Anna"_s);
}

TEST_F(Letters, TellWhenTheyWerePublishedAndWhetherTheyWereRead) {
    const int employee = hire();
    add(*BDM->KomunikatyT, {{u"Tytul", u"Uwaga"}});
    const TDateTime before = now();
    add(*BDM->KomPracownicyT, {{u"X_I_PRAC", employee}});
    // Dates count in days, so 0.01 allows for about 14 minutes between the two readings of the
    // clock.
    EXPECT_NEAR(BDM->KomPracownicyT[u"PublTime"].AsDateTime(), before, 0.01);

    TField &mark = BDM->KomunikatyPracT[u"PRZECZYTANE"];
    BDM->KomunikatyPracT->Reopen();
    // Unread shows as nothing at all, not as a word for no.
    EXPECT_EQ(mark.DisplayText(), QString());
    change(*BDM->KomunikatyPracT, {{u"PRZECZYTANE", true}});
    EXPECT_EQ(mark.DisplayText(), u"X"_s);
}

TEST_F(Letters, KeepEveryAnswerToARequestForConsent) {
    const int employee = hire();
    add(*BDM->ZgodyT, {{u"Tytul", u"Wizerunek"}});
    add(*BDM->ZgodPracownicyT, {{u"X_I_PRAC", employee}});
    EXPECT_EQ(BDM->ZgodPracownicyT[u"Zgoda"].DisplayText(), u"-"_s);

    BDM->ZgodyPracT->Reopen();
    // Each change adds the text shown before it, not the new answer.
    const auto history = [] {
        return stored(u"SELECT X_FieldName, [Value] FROM FIELDHIST WHERE X_TableName='ZGODYRODOPRAC' "
                      u"ORDER BY X_I"_s);
    };
    change(*BDM->ZgodyPracT, {{u"Zgoda", 1}});
    EXPECT_THAT(history(), ElementsAre(u"Zgoda|-"_s));
    change(*BDM->ZgodyPracT, {{u"Zgoda", 2}});
    // The second entry holds the first answer, 1, by its text. The answer 2 is in no entry yet, as
    // nothing has replaced it.
    EXPECT_THAT(history(), ElementsAre(u"Zgoda|-"_s, u"Zgoda|Zgadzam się"_s));
}
