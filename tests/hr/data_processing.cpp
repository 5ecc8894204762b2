// Personal data may be processed by consent or authority; where both are missing, that is recorded.

#include "hr/administration_module.h"
#include "personnel/staff.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The helpers query the database itself, so they show what was stored and not what a module's
// table holds in its buffers.
class DataProcessingEntries : public Staff {
protected:
    static QStringList breaches() {
        return stored(
            u"SELECT Status, Data, X_IPodmiotu, X_IZakres, Tresc, Uwagi, X_F7 FROM RODO_NARUSZENIA"_s);
    }
    static int entryCount() { return stored(u"SELECT X_I FROM RODO_DOKUMENTY"_s).size(); }
};

} // namespace

// An entry without consent is still stored; the lack of it adds a row of breaches and leaves a
// warning in mainLastError.
TEST_F(DataProcessingEntries, OfAnEmployeeNeedHisConsentToThatScope) {
    // Anna Nowak is hired last because the entries below belong to the employee hired last; the
    // breach text names her, and a consent given by the other one does not count.
    const int other = hire(u"Kot"), employee = hire();
    const int scope = add(*BDM->RodoZakresT, {{u"Nazwa", u"Zdrowie"}});
    const int request = add(*BDM->ZgodyT, {{u"Tytul", u"Zgoda"}, {u"X_IZakres", scope}});
    // Only answer 1 to a request for the same scope counts as consent; 0 and 2 are both breaches.
    // The last case asks for scope 0, that is none, and passes although the employee herself has
    // agreed to nothing.
    const struct {
        int whose, answer, scope;
        bool isBreach;
    } cases[] = {
        {employee, 1, scope, false}, {employee, 0, scope, true},
        {employee, 2, scope, true},  {employee, 1, scope + 1, true}, // he agreed to another one
        {other, 1, scope, true},     {other, 1, 0, false},
    };
    int entries = 0;
    for (const auto &[whose, answer, asked, isBreach] : cases) {
        SCOPED_TRACE(++entries);
        // Consents and breaches are cleared for each case but the entries are kept, so entryCount
        // must equal the number of cases run so far.
        ExecQuery(u"DELETE FROM ZGODYRODOPRAC DELETE FROM RODO_NARUSZENIA INSERT INTO ZGODYRODOPRAC "
                  u"(X_I_KOM, X_I_PRAC, Zgoda) VALUES (:Request, :Employee, :Answer)"_s,
                  {{u"Request"_s, request}, {u"Employee"_s, whose}, {u"Answer"_s, answer}}, false, 60);
        // The warning outlives its case. Left in place, the one from the fifth case would fail the
        // sixth, which expects an empty text.
        MainVar::mainLastError.clear();
        add(*BDM->RodoDokumentyT, {{u"Status", 1},
                                   {u"Data", day(2024, 5, 2)},
                                   {u"X_IPodmiotu", 7},
                                   {u"X_IZakres", asked},
                                   {u"Tresc", u"Badania"}});
        EXPECT_EQ(entryCount(), entries);
        if (!isBreach) {
            EXPECT_THAT(breaches(), IsEmpty());
            EXPECT_EQ(MainVar::mainLastError, QString());
            continue;
        }
        EXPECT_THAT(
            breaches(),
            ElementsAre(
                u"1|02-05-2024|7|%1|Badania|Pracownik Nowak Anna : Brak zgody pracownika|1"_s.arg(asked)));
        // The name in the warning is that of the first scope, so the case with scope + 1 has just
        // its breach row compared.
        if (asked == scope) {
            EXPECT_EQ(MainVar::mainLastError, u"Brak zgody pracownika na przetwarzanie danych w zakresie "
                                              u"\"Zdrowie\" (Ostrzeżenie)"_s);
        }
    }
}

// The authority must cover the day of the entry, both ends included: a period ending on 2 May
// still serves for 2 May, one ending on 1 May or beginning on 3 May does not.
TEST_F(DataProcessingEntries, ForARecipientNeedHisAuthorisationOnThatDay) {
    const int scope = add(*BDM->RodoZakresT, {{u"Nazwa", u"Zdrowie"}});
    const int recipient = add(*BDM->RodoPodmiotyT, {{u"Nazwa", u"Przychodnia"}});
    const int authority = add(*BDM->RodoUpowaznieniaT, {{u"X_IPodmiotu", recipient}, {u"X_IZakres", scope}});
    const TDateTime date = day(2024, 5, 2);
    const struct {
        TDateTime from, to;
        int recipient;
        bool isBreach;
    } cases[] = {
        {date, 0, recipient, false},    {date - 9, date, recipient, false},
        {date + 1, 0, recipient, true}, {date - 9, date - 1, recipient, true},
        {date, 0, recipient + 1, true},
    };
    for (const auto &[from, to, whose, isBreach] : cases) {
        SCOPED_TRACE(from - date);
        ExecQuery(u"DELETE FROM RODO_NARUSZENIA"_s, false, 60);
        // One authority serves all cases, and change edits the row on which the table stands, so
        // it is located first.
        BDM->RodoUpowaznieniaT->Locate(u"X_I"_s, authority);
        // An end of 0 is written as null, which means an authority without end; the first case
        // relies on it.
        change(*BDM->RodoUpowaznieniaT,
               {{u"DataRozp", from}, {u"DataZak", to != 0 ? Variant(to) : Variant()}});
        add(*BDM->RodoDokumentyAllT, {{u"Data", date}, {u"X_IPodmiotu", whose}, {u"X_IZakres", scope}});
        // The entry gets no Status and no Tresc, hence the leading 0 and the empty place between
        // the two bars.
        const QString breach =
            u"0|02-05-2024|%1|%2||Brak upoważnienia lub upoważnienie przeterminowane|1"_s.arg(
                QString::number(whose), QString::number(scope));
        EXPECT_EQ(breaches(), isBreach ? QStringList{breach} : QStringList());
        // The warning names the recipient, and recipient + 1 has no such name to compare.
        if (isBreach && whose == recipient) {
            EXPECT_EQ(MainVar::mainLastError,
                      u"Brak upoważnienia dla podmiotu \"Przychodnia\" na przetwarzanie "
                      u"danych w zakresie \"Zdrowie\" (Ostrzeżenie)"_s);
        }
    }
}

TEST_F(DataProcessingEntries, OfAnEmployeeAreChangedWithHimOnly) {
    hire();
    add(*BDM->RodoDokumentyT, {{u"Tresc", u"Badania"}});
    // The entry was added through the employee's table, so the table of all entries is reopened to
    // hold it before it is changed there.
    BDM->RodoDokumentyAllT->Reopen();
    EXPECT_EQ(refusalOf([] {
                  change(*BDM->RodoDokumentyAllT, {{u"Tresc", u"Inne"}});
              }),
              u"Tej pozycji nie wolno edytować"_s);
}

TEST_F(DataProcessingEntries, LeaveTheirBreachWithTheEmployerInForce) {
    // Both globals are put back when the test ends, so later tests run with the former employer
    // settings.
    const QScopedValueRollback apart(MainVar::mainPracAsFirm, true);
    const QScopedValueRollback employer(MainVar::mainPcdIde, 3);
    // Nobody has been authorised for scope 1 here, so the entry makes a breach, and its X_IPCD
    // must be the 3 set above.
    add(*BDM->RodoDokumentyAllT, {{u"X_IZakres", 1}});
    EXPECT_THAT(stored(u"SELECT X_IPCD FROM RODO_NARUSZENIA"_s), ElementsAre(u"3"_s));
}
