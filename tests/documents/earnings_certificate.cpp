// What a certificate says of an employment.

#include "documents/catalogue/category_sources.h"
#include "documents/earnings_certificate/certified_absences.h"
#include "documents/earnings_certificate/civil_contract_rows.h"
#include "documents/earnings_certificate/earnings_months.h"
#include "documents/earnings_certificate/employment_description.h"
#include "documents/earnings_certificate/pay_conditions.h"
#include "documents/earnings_certificate/period_columns.h"
#include "main/data.h"
#include "payroll/components/value_texts.h"
#include "payroll/system_fields/field_ids.h"
#include "personnel/under_contract.h"
#include "platform/system/format_date.h"
#include "support/zloty.h"

#include <QRegularExpression>
#include <QScopedValueRollback>

using namespace Qt::StringLiterals;
using testing::HasSubstr;

namespace {

// Today is 14 June 2024.
class EarningsCertificate : public UnderContract {
protected:
    // The flag becomes a trailing " +", so that one comparison checks both the wording and whether
    // she still works.
    static QString sentence() {
        const EmploymentSentence sentence = GetOpisZatrudnienia();
        return sentence.text + (sentence.isCurrent ? u" +"_s : u""_s);
    }

    static void sign(RADOTable &table, TDateTime from, TDateTime to, const QString &contents = {}) {
        add(table, {{u"Data_zawarcia_umowy", from},
                    {u"Data_rozpoczecia_pracy", from},
                    {u"Data_zakonczenia_pracy", to},
                    {u"Tresc", contents}});
    }

    // The texts of a table's cells, without what only shapes them: "Premia 5,00 zł|…".
    static QString cells(const TagText &markup) {
        QString text = markup.text;
        // Borders between rows and cells have to become "/" and "|" while the tags are still
        // there. The "<td" is put back so that the next cell's opening tag, attributes included,
        // stays whole for the expression below to remove.
        text.remove(u"\r\n"_s).replace(u"</tr><tr>"_s, u"/"_s).replace(u"</td><td"_s, u"|<td"_s);
        // Marks such as #SON# and #AOF# go together with the tags, except those that begin with
        // "<br". Only then do line breaks become blanks.
        return text.remove(QRegularExpression(u"#[SA]O[NF]#|<(?!br)[^>]*>"_s)).replace(u"<br>"_s, u" "_s);
    }
};

TEST(EmploymentSentenceTest, TellsOfBothKindsOfWork) {
    using enum Employed;
    // Work that lasts under either kind makes the sentence current: {earlier, now} gives true
    // although the employment contract is over. Two kinds that both last share one verb, differing
    // ones get a verb each, and a kind that never was is left out.
    const struct {
        Employed underContract, underCivilContract;
        QStringView sentence;
        bool isCurrent;
    } cases[] = {
        {now, now, u"jest zatrudniona na podstawie umowy o pracę oraz umów cywilnoprawnych", true},
        {now, earlier,
         u"jest zatrudniona na podstawie umowy o pracę oraz była zatrudniona na podstawie umów "
         u"cywilnoprawnych",
         true},
        {earlier, now,
         u"była zatrudniona na podstawie umowy o pracę oraz jest zatrudniona na podstawie umów "
         u"cywilnoprawnych",
         true},
        {earlier, never, u"była zatrudniona na podstawie umowy o pracę", false},
        {never, earlier, u"była zatrudniona na podstawie umów cywilnoprawnych", false},
    };
    for (const auto &each : cases) {
        const auto [text, isCurrent] =
            employmentSentence(each.underContract, each.underCivilContract, false, {});
        EXPECT_EQ(text, each.sentence);
        EXPECT_EQ(isCurrent, each.isCurrent) << text.toStdString();
    }
    EXPECT_EQ(employmentSentence(now, never, true, {}).text, u"jest zatrudniony na podstawie umowy o pracę");
}

TEST_F(EarningsCertificate, AveragesCountTheMonthsFromTheFirstPaidToTheLast) {
    const auto months = [](std::initializer_list<int> grossPay) {
        std::vector<EarningsMonth> all;
        // The size is read before the push, so the months are numbered from 1. Each has a TEtat of
        // 1, which alone must not make a month count.
        for (const int gross : grossPay)
            all.push_back({.year = 2024,
                           .month = int(all.size()) + 1,
                           .amounts = {{systemFieldTagName(ctZasw, SysField::TPlacaBrutto), zl(gross)},
                                       {systemFieldTagName(ctZasw, SysField::TEtat), zl(1)}}});
        return all;
    };
    // The first pay is in month 2 and the last in month 4, so 4 - 2 + 1 = 3. The empty month
    // between them counts, the empty ones outside don't, and the -100 in month 6 doesn't lengthen
    // the span.
    EXPECT_EQ(monthsWithPay(months({0, 6000, 0, 6000, 0, -100})), 3);
    EXPECT_EQ(monthsWithPay(months({0, 0})), 0);
}

TEST_F(EarningsCertificate, SentenceLooksAtTodayOrAtThePeriod) {
    EXPECT_EQ(refusalOf([] { GetOpisZatrudnieniaZDzialem({}); }),
              u"Nie znaleziono żadnych umów dla tego pracownika");
    EXPECT_EQ(refusalOf([] { GetOpisZatrudnieniaZDzialem(day(2024, 5, 31)); }),
              u"Nie znaleziono żadnych umów dla tego pracownika w zadanym okresie");
    EXPECT_EQ(refusalOf([] { GetOpisZatrudnienia(); }), u"Nie znaleziono żadnych umów dla tego pracownika");

    // The employment is over by today, 14 June, while the civil contract covers that day. On 31
    // May the civil contract hasn't begun, so the sentence for that date leaves it out.
    conclude(day(2022, 1, 1), day(2023, 12, 31));
    sign(*PDM->UmZlecT, day(2024, 6, 1), day(2024, 6, 30));
    const QString both =
        u"była zatrudniona na podstawie umowy o pracę oraz jest zatrudniona na podstawie umów cywilnoprawnych"_s;
    EXPECT_EQ(GetOpisZatrudnieniaZDzialem({}).sentence, both);
    EXPECT_EQ(GetOpisZatrudnieniaZDzialem(day(2024, 6, 1)).sentence, both);
    EXPECT_EQ(GetOpisZatrudnieniaZDzialem(day(2024, 5, 31)).sentence,
              u"była zatrudniona na podstawie umowy o pracę");
    EXPECT_EQ(sentence(), both + u" +"_s);
    // The last day of an employment still belongs to it, so on 31 December 2023 she is employed.
    // On 31 May 2024, between the two contracts, only the past one is told and the flag is off.
    MainVar::mainCurDate = day(2023, 12, 31);
    EXPECT_EQ(sentence(), u"jest zatrudniona na podstawie umowy o pracę +");
    MainVar::mainCurDate = day(2024, 5, 31);
    EXPECT_EQ(sentence(), u"była zatrudniona na podstawie umowy o pracę");
}

TEST_F(EarningsCertificate, NamesTheEmployerForWhomAnAgencysWorkerWorks) {
    const int hall = add(*PDM->DzialT, {{u"Nazwa", u"Hala"}, {u"P_Nazwa", u" Hala & Syn "}}),
              store = add(*PDM->DzialT, {{u"Nazwa", u"Skład"}, {u"P_Nazwa", u"Skład"}});
    change(*PDM->ZatrT, {{u"Tymczasowy", true}, {u"X_IDzial", hall}});
    sign(*PDM->UmZlecT, day(2024, 6, 1), day(2024, 6, 30));
    const auto user = [](std::optional<TDateTime> end) {
        return GetOpisZatrudnieniaZDzialem(end).userEmployer.text;
    };
    EXPECT_EQ(user({}), u"") << "the firm is no agency";
    change(*DM->FirmT, {{u"Rodzaj_jednostki", 3}});
    // The history says that X_IDzial was the store up to 10 June, with no beginning given. ZatrT
    // itself holds the hall, the value since then.
    ExecQuery(
        u"INSERT INTO FIELDHIST (X_TableName, X_FieldName, X_IRec, [Value], Od, Do) "
        "VALUES ('HISTORIA', 'X_IDzial', %1, '%2', NULL, '20240610')"_s.arg(PDM->ZatrT[u"X_I"].AsInteger())
            .arg(store),
        false, 60);
    // Today only the hall applies. Asked from 10 June, the store's last day, the answer holds both
    // departments, the earlier one first.
    EXPECT_EQ(user({}), u"Hala &amp; Syn");
    EXPECT_EQ(user(day(2024, 6, 10)), u"Skład<br>Hala &amp; Syn");

    const QScopedValueRollback branches(MainVar::mainExDzial, true);
    EXPECT_EQ(user({}), u"Hala &amp; Syn") << "without a branch";
    // An employment contract in force empties the answer, though the civil contract still runs and
    // Tymczasowy is still set.
    conclude(day(2024, 1, 1));
    EXPECT_EQ(user({}), u"") << "she is employed by the agency";
}

TEST_F(EarningsCertificate, ListsCivilContractsOfThePeriodUnderOneHeading) {
    // The period asked for below is April. The first contract ends a day before it, the second
    // begins on its last day and the third lies on its first, so both ends of the period count as
    // inside it.
    sign(*PDM->UmZlecT, day(2024, 3, 1), day(2024, 3, 31));
    sign(*PDM->UmDzieloT, day(2024, 4, 30), day(2024, 5, 31), u"<b>#AON#"_s);
    sign(*PDM->UmOrgT, day(2024, 4, 1), day(2024, 4, 1));
    const auto rows = [](bool withContents) {
        return cells(WierszeUmowCywilnych(day(2024, 4, 1), day(2024, 4, 30), withContents));
    };
    EXPECT_EQ(
        rows(false),
        u"rodzaj umowy umowa o dzieło|od 30-04-2024|do 31-05-2024|/umowa org.stan.|01-04-2024|01-04-2024|");
    // Tags and # signs in the contents arrive escaped, so they print as text. Left as they were,
    // cells() would have stripped them here.
    EXPECT_THAT(rows(true).toStdString(), HasSubstr("treść umowy &lt;b&gt;&#35;AON&#35;/umowa"));
}

TEST_F(EarningsCertificate, ShowsTodaysPayAndStoresNothing) {
    const auto addPaid = [](const QString &name, int printed, ComponentValueType type,
                            const QString &formula) {
        addComponent(name, ComponentKind::oneOffPayment, ValueSource::firstEngagement);
        change(*MmDM->SkladnikT, {{u"DD", printed},
                                  {u"Typ_pola_Wz", int(type)},
                                  {u"Typ_pola_Ww", int(ComponentValueType::amount)},
                                  {u"Definicja", formula}});
    };
    MmDM->SkladnikT->Locate(u"X_I"_s, basicPay);
    change(*MmDM->SkladnikT, {{u"DD", PrintedValue::given}});
    const int contract = conclude(day(2020, 1, 1));
    EXPECT_EQ(cells(TabelaSkladnikowZaswiadczenia()), u"Zasadnicza 5\u00A0000,00 zł| ");

    // The contract doesn't know these yet.
    addPaid(u"Premia & nagroda"_s, PrintedValue::computed, ComponentValueType::amount,
            u"[%1]/10"_s.arg(basicPay));
    // A percentage is left out of the table, as is a component whose printed value is none. A
    // yes-or-no without a value reads "Nie".
    addPaid(u"Dodatek"_s, PrintedValue::given, ComponentValueType::percentage, {});
    addPaid(u"Posiłki"_s, PrintedValue::given, ComponentValueType::yesOrNo, {});
    addPaid(u"Ukryty"_s, PrintedValue::none, ComponentValueType::amount, u"100"_s);
    addPaid(u"Stały"_s, PrintedValue::computed, ComponentValueType::amount, u"100"_s);
    addPaid(u"Inny"_s, PrintedValue::computed, ComponentValueType::amount, u"200"_s);
    // The snapshot of the table and another user's lock on the contract show that working out the
    // pay neither writes to the row nor needs to hold it.
    const QString before = stored(u"SELECT * FROM UMPRACA"_s).join(u'\n');
    lockByAnotherUser(u"UMPRACA", contract);
    // The bonus is worked out on the spot: a tenth of 5000 is 500. Four components fill a row, the
    // fifth opens another, and a blank cell follows the last one.
    EXPECT_EQ(cells(TabelaSkladnikowZaswiadczenia()),
              u"Zasadnicza 5\u00A0000,00 zł|Premia &amp; nagroda 500,00 zł|Posiłki Nie|Stały 100,00 zł/"
              "Inny 200,00 zł| ");
    EXPECT_EQ(stored(u"SELECT * FROM UMPRACA"_s).join(u'\n'), before);
    // The contract's data set must be handed back usable: not in editing, with its events on,
    // CompilingKlucz off and the check for the last contract on.
    EXPECT_FALSE(PDM->UmPracaT->Editing() || PDM->CompilingKlucz || PDM->UmPracaT->DisableEvents());
    EXPECT_TRUE(PDM->umpracaCheckIfLastUmowa);

    const QScopedValueRollback withoutRights(MainVar::mainUserRights, -1);
    EXPECT_EQ(TabelaSkladnikowZaswiadczenia().text, u"");
}

TEST_F(EarningsCertificate, TellsOfTheAbsencesOfAllEmploymentsThatItCounts) {
    const auto takeLeave = [](TDateTime from, TDateTime to) {
        add(*PDM->OkresZatrT, {{u"Rodzaj_nieobecnosci", 0}, {u"Od", from}, {u"Do", to}});
    };
    // A leave goes to the employment that is current when it is added, so the order of these calls
    // decides whose it is: two for the first, one for the second.
    conclude(day(2024, 1, 1), day(2024, 5, 31));
    takeLeave(day(2024, 2, 5), day(2024, 2, 9));
    takeLeave(day(2024, 3, 4), day(2024, 3, 8));
    const int second = add(*PDM->ZatrT, {});
    conclude(day(2024, 3, 1)); // beside the first one for a while
    takeLeave(day(2024, 3, 7), day(2024, 3, 12));
    const auto certified = [](bool all) {
        const CertifiedAbsences absences({.monthFrom = 1, .yearFrom = 2024, .monthTo = 6, .yearTo = 2024},
                                         certifiedEmployments(all));
        QStringList periods;
        constexpr int unpaidLeave = 18;
        for (const TKpOkresRecord &each : absences.periods(unpaidLeave))
            periods += u"%1 %2 %3"_s.arg(dateToStr(each.OdDaty), dateToStr(each.DoDaty)).arg(each.IlDni);
        return periods.join(u'|');
    };
    // The current employment alone has its leave of 7 to 12 March, 6 days. With both counted, 4 to
    // 8 and 7 to 12 March overlap and become one period of 9 days, not 5 + 6 = 11.
    EXPECT_EQ(certified(false), u"07-03-2024 12-03-2024 6");
    EXPECT_EQ(certified(true), u"05-02-2024 09-02-2024 5|04-03-2024 12-03-2024 9");
    // Reading the other employment must not move ZatrT away from the current one.
    EXPECT_EQ(PDM->ZatrT[u"X_I"].AsInteger(), second);
}

TEST_F(EarningsCertificate, JoinsPeriodsOfSeveralKindsInFourColumns) {
    conclude(day(2024, 1, 1));
    for (const auto &[kind, month] : {std::pair(0, 3), {0, 5}})
        add(*PDM->OkresZatrT,
            {{u"Rodzaj_nieobecnosci", kind}, {u"Od", day(2024, month, 4)}, {u"Do", day(2024, month, 8)}});
    const CertifiedAbsences absences({.monthFrom = 1, .yearFrom = 2024, .monthTo = 6, .yearTo = 2024},
                                     certifiedEmployments(false));
    PeriodColumns columns;
    for (const int code : {17, 18, 19})
        WierszeOkresow(columns, absences.periods(code), u"nr %1"_s.arg(code));
    // Only code 18 has periods here; 17 and 19 add neither lines nor headings. The heading comes
    // once, and line n of each column tells of the same period. The raw marks are compared because
    // cells() would drop them.
    EXPECT_EQ(columns.start, u"#SON#od<br>#SOF##AON#04-03-2024#AOF#<br>#AON#04-05-2024#AOF#");
    EXPECT_EQ(cells(TagText::markup(columns.end)), u"do 08-03-2024 08-05-2024");
    EXPECT_EQ(cells(TagText::markup(columns.days)), u"il.dni 5 5");
    EXPECT_EQ(cells(TagText::markup(columns.kind)), u"rodzaj nr 18 nr 18");
}

} // namespace
