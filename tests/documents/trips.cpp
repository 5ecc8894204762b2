// Papers of a business trip.

#include "documents/documents_module.h"
#include "documents/papers.h"
#include "documents/trips/expense_columns.h"
#include "documents/trips/journey_rows.h"
#include "documents/trips/trip_cells.h"
#include "hr/trips_module.h"
#include "platform/system/format_date.h"
#include "support/zloty.h"

using namespace Qt::StringLiterals;
using testing::HasSubstr;
using testing::Not;

namespace {

// Gives one dot more than the count, with the entity spelled without its semicolon. It has to
// agree with the cells character for character, since the tests compare whole strings.
QString dots(int count) { return u".&nbsp"_s.repeated(count) + u'.'; }

// The texts of a row's cells; a blank one as "_".
QString cellsOf(QString rows) {
    // The run of eight spaces must go first; the other way round an empty cell would become eight
    // underscores instead of one.
    rows.replace(u"&nbsp;"_s.repeated(8), u"_"_s).replace(u"&nbsp;"_s, u"_"_s);
    // Spares the closing tags of cells and rows, which the next step needs as separators. Escaped
    // text such as &lt; survives, because it holds no real angle bracket.
    static const QRegularExpression markup(u"<(?!/TD|/TR)[^>]*>"_s);
    // The end of a row is replaced before the end of a cell, so the last cell of a row has no bar
    // behind it.
    return rows.remove(markup).replace(u"</TD></TR>"_s, u"\n"_s).replace(u"</TD>"_s, u"|"_s).trimmed();
}

// A leg of 120 km at 83.58 for 100 km: 120 times 0.8358 is 100.296, hence the cost of 100.30. The
// time of arrival is left out on purpose of the rows below, which show it as 00:00. The texts hold
// an ampersand, angle brackets and something that looks like a tag.
Journey drive(int dayOfMonth, int means) {
    return {.from = u"Łódź"_s,
            .to = u"R&D #P_Imię#"_s,
            .departureDay = day(2024, 3, dayOfMonth),
            .departureTime = 7.5 / 24,
            .arrivalDay = day(2024, 3, dayOfMonth),
            .means = means,
            .ticketKind = u"bilet <2 kl.>"_s,
            .kilometres = zl(120),
            .rateFor100km = zl(83.58),
            .cost = zl(100.3)};
}

} // namespace

TEST(TripCells, EmptyValuesAreBlankOrWrittenByHand) {
    const QString blank = u"&nbsp;"_s;
    const struct {
        TagText cell;
        QString expected;
    } cases[] = {
        {FormatKwotaCell({}), blank},
        {FormatKwotaCell({}, dottedCell), dots(8)},
        {FormatKwotaCell(zl(-1234.5), dottedCell), u"-1\u00A0234,50"_s},
        {FormatCurrCell(zl(2.5)), u"2,5"_s},
        {FormatCurrCell({}, dottedCell), dots(8)},
        {FormatTextCell({}), blank},
        {FormatTextCell({}, dottedCell), dots(4)},
        {FormatTextCell(u"0"_s), u"0"_s},
        {FormatTextCell(u"0"_s, dottedCell), dots(4)},
        {FormatTextCell(dateToStr(0)), blank},
        {FormatTextCell(dateToStr(0), dottedCell), dots(8)},
        {wordsCell({}, blankCell), blank},
        {wordsCell({}, dottedCell), dots(16)},
        {wordsCell(zl(14.25), dottedCell), u"*jed*czt*25/100"_s},
        {indentedLines(u"a<b\r\nc"_s), u"a&lt;b<BR>&nbsp;&nbsp;&nbsp;&nbsp;c"_s},
    };
    for (const auto &[cell, expected] : cases)
        EXPECT_EQ(cell.text, expected);
}

TEST(JourneyRows, SayHowOneTravelledAndWhatItCost) {
    // The number signs come out as &#35;, so that a name typed by a user isn't taken for a tag of
    // the form. Both dates are filled from the one argument.
    const QString way = u"Łódź|%1|07:30|R&amp;D &#35;P_Imię&#35;|%1|00:00|"_s.arg(dateToStr(day(2024, 3, 5)));
    // Means 0 is an official car and needs no further detail, 2 shows the kilometres times the
    // rate for one kilometre, and 5 and 9 fall back on the kind of ticket.
    for (const auto &[means, text] : {std::pair{0, u"służbowy"_s},
                                      {2, u"120km*0,8358"_s},
                                      {5, u"bilet &lt;2 kl.&gt;"_s},
                                      {9, u"bilet &lt;2 kl.&gt;"_s}}) {
        const Journey leg = drive(5, means);
        EXPECT_EQ(cellsOf(journeyRows({&leg, 1}, JourneyColumns::ofOrder)), way + text + u"|100,30"_s);
    }
    Journey abroad = drive(5, 5);
    EXPECT_TRUE(
        cellsOf(journeyRows({&abroad, 1}, JourneyColumns::ofForeignBill)).endsWith(u"120,00|_|_|100,30|_"));
    // Compared with the row before, the ticket price fills its column and the attachment puts an X
    // in the last one. The other columns must stay as they were.
    abroad.isAbroad = abroad.isAttached = true;
    abroad.ticketPrice = zl(25);
    EXPECT_TRUE(cellsOf(journeyRows({&abroad, 1}, JourneyColumns::ofForeignBill))
                    .endsWith(u"120,00|25,00|_|100,30|X"));
}

TEST(JourneyRows, AFormHasRoomForFive) {
    Journeys trip{.legs = {drive(5, 0), drive(6, 0), drive(7, 0)}, .total = zl(30)};
    const QString empty = u"_|_|_|_|_|_|_|_"_s;
    // Renders the trip anew with each call, so the changes made to it below show without building
    // another form.
    const auto rows = [&](JourneyColumns columns = JourneyColumns::ofOrder) {
        return cellsOf(journeyForm(trip, columns)).split(u'\n');
    };
    EXPECT_EQ(rows().size(), 5);
    EXPECT_EQ(rows().count(empty), 2);
    // The summary comes on top of the five rows instead of taking one of them. It runs from the
    // start of the first leg to the arrival of the last, here from 5 to 7 March, and bears the
    // total of the trip.
    trip.isSettledByAttachment = true;
    EXPECT_EQ(rows().size(), 6);
    EXPECT_TRUE(rows().front().startsWith(u"Łódź|"_s + dateToStr(day(2024, 3, 5))));
    EXPECT_TRUE(
        rows().front().endsWith(dateToStr(day(2024, 3, 7)) + u"|00:00|rozliczenie wg załącznika|30,00"_s));
    EXPECT_TRUE(rows(JourneyColumns::ofForeignBill).front().endsWith(u"wg załącznika|_|_|_|30,00|X"));
    // The mark of settlement is still set, but without legs there is nothing to sum up, so the
    // form is just five empty rows.
    trip.legs.clear();
    EXPECT_EQ(rows(), QStringList(5, empty));
    // Five is the least, not the most: longer trips keep all their legs. The assignment also
    // resets the mark, so no summary is added to the seven.
    trip = {.legs = std::vector<Journey>(7, drive(5, 0))};
    EXPECT_EQ(rows().size(), 7);
}

TEST(ExpenseColumns, HaveALineForEachBillOfTheirKind) {
    // The domestic bill between the two foreign ones must leave no line in their columns.
    const BilledExpense expenses[] = {
        {.kind = foreignAccommodation, .cost = zl(344), .nights = 1, .price = zl(80), .currency = u"EUR"_s},
        {.kind = domesticAccommodation, .cost = zl(200), .nights = 2, .price = zl(200), .isAttached = true},
        {.kind = foreignAccommodation, .cost = zl(10), .nights = 1, .currency = u"EUR"_s, .isAttached = true},
    };
    const ExpenseColumns abroad = ExpenseColumns::of(expenses, foreignAccommodation);
    EXPECT_EQ(abroad.costs, u"344,00<BR>10,00<BR>");
    EXPECT_EQ(abroad.nights, u"1,00<BR>1,00<BR>");
    // The columns stand side by side, so a missing value still takes a line with a space in it;
    // otherwise the lines below would slip up beside the wrong bill.
    EXPECT_EQ(abroad.prices, u"80,00<BR>&nbsp;<BR>");
    // The second bill has a currency but no price, and a currency alone isn't shown.
    EXPECT_EQ(abroad.currencies, u"EUR&nbsp;<BR>&nbsp;<BR>");
    EXPECT_EQ(abroad.marks, u"&nbsp;<BR>X<BR>");
    EXPECT_EQ(ExpenseColumns::of(expenses, otherForeignExpense).costs, QString());
}

namespace {

class TripPapers : public Papers {
protected:
    enum Document { order = 44, emptyOrder = 119, foreignOrder = 120, foreignBill = 122 };

    void SetUp() override {
        Papers::SetUp();
        employ(day(2020, 1, 1));
        euro = add(*JDM->WalutyT, {{u"NAZWA_NUM", 144}});
        // The trips are ordered on Monday 4 March and made on the 5th, so there is a rate for the
        // last working day before the order and for the day of travel. A rate of 4 keeps the sums
        // easy to check.
        for (const int dayOfMonth : {1, 5})
            add(*JDM->WalpozT, {{u"DATA", day(2024, 3, dayOfMonth)}, {u"KURS", 4.0}});
        germany = add(*JDM->KrajedocT, {{u"PANSTWO", u"Niemcy"_s}, {u"X_I_WALUTY", euro}, {u"DIETA", 49}});
    }

    // On 5 March 2024.
    static int travel(Values more = {}) {
        // Enters a trip for the current employee and returns its key. The usual dates are set
        // first, so the values passed in can replace them.
        RADOTable &trips = *JDM->DelegacjeT;
        trips.Reopen();
        trips.Insert();
        for (const auto &[name, value] : {std::pair{u"DATA_ZLECENIA", day(2024, 3, 4)},
                                          {u"CZAS_OD", day(2024, 3, 5)},
                                          {u"CZAS_DO", day(2024, 3, 5)}})
            trips.FieldByName(name).SetAsDateTime(value);
        for (const auto &[name, value] : more)
            trips.FieldByName(name).SetValue(value);
        trips.Post();
        return trips[u"X_I"].AsInteger();
    }

    // Reads what the last print of that document left in its tags, so the document has to be
    // printed before.
    static QString valueOf(Document document, QStringView tag) {
        return RmlDM->document(document)->Tags.find(u"#%1#"_s.arg(tag))->Value.text;
    }

    int euro = 0, germany = 0;
};

} // namespace

TEST_F(TripPapers, AnOrderThatCostsNothingYetIsFilledInByHand) {
    travel({{u"GDZIE", u"Zakłady <Żuk> & Syn"_s}, {u"STATUS", 0}});
    const std::string page = print(order);
    EXPECT_THAT(page, HasSubstr("Nowak Anna"));
    EXPECT_THAT(page, HasSubstr("Zakłady &lt;Żuk&gt; &amp; Syn"));
    EXPECT_THAT(page, HasSubstr("Kwituję odbiór . . . . . . zł/gr"));
    // A zero date counts from 30 December 1899, so that year on the page would mean that an unset
    // date had been printed.
    EXPECT_THAT(page, Not(HasSubstr("1899")));
    EXPECT_THAT(print(emptyOrder), Not(HasSubstr("Nowak Anna dla")));
    EXPECT_EQ(valueOf(order, u"D_Status"), emptyCell);
    EXPECT_EQ(valueOf(order, u"Nr_delegacji"), dots(4));
    EXPECT_EQ(valueOf(order, u"Ilosc_diety"), emptyCell);
}

// A host may go through the employees while the trips don't follow.
TEST_F(TripPapers, NameWhoeverTravels) {
    hire(u"Kowal", u"Jan");
    ASSERT_TRUE(PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s));
    travel();
    // Taking the trips off their master lets the employees move while the trip of Nowak stays the
    // current one.
    PDM->PracownikT->DisableMasterDetail = true;
    PDM->PracownikT->DisableControls();
    // A failed ASSERT leaves the test at once, and the tables are shared with other tests, so the
    // link must be restored on every way out.
    const Finally attached([] {
        PDM->PracownikT->DisableMasterDetail = false;
        PDM->PracownikT->EnableControls();
    });
    ASSERT_TRUE(PDM->PracownikT->Locate(u"Nazwisko"_s, u"Kowal"_s));
    // Makes sure that the trips didn't follow to Kowal, who has none; without it the next check
    // would prove nothing.
    ASSERT_EQ(JDM->DelegacjeT->RecordCount(), 1);
    EXPECT_THAT(print(order), HasSubstr("dlaNowak Anna"));
    // The name is taken from the owner of the trip, but the host must find its employee where it
    // left him.
    EXPECT_EQ(PDM->PracownikT[u"Nazwisko"].AsString(), u"Kowal");
}

TEST_F(TripPapers, HideWhatTheUserMayNotSee) {
    travel({{u"ZALICZKA_KRAJ", 300}, {u"GDZIE", u"Radom"_s}});
    add(*JDM->PozDelegacjeT, {{u"SKAD", u"Łódź"_s}, {u"DOKAD", u"Ełk"_s}});
    // The rights are set after the rows are entered. The advance is replaced by asterisks, while
    // the two places just vanish; the start of the journey isn't hidden and has to remain.
    JDM->DelegacjeT->ColumnRights = {{.FieldName = u"ZALICZKA"_s, .Hidden = true},
                                     {.FieldName = u"GDZIE"_s, .Hidden = true}};
    JDM->PozDelegacjeT->ColumnRights = {{.FieldName = u"DOKAD"_s, .Hidden = true}};
    const std::string page = print(order);
    EXPECT_THAT(page, HasSubstr("Pobrano zaliczkę ******"));
    EXPECT_THAT(page, HasSubstr("Łódź"));
    for (const char *hidden : {"300,00", "Radom", "Ełk"})
        EXPECT_THAT(page, Not(HasSubstr(hidden)));
}

// Whatever opens the employments again takes their details to the first rows.
TEST_F(TripPapers, AreAboutTheChosenTripAlsoWhenItsMastersAreClosed) {
    travel({{u"GDZIE", u"Radom"_s}});
    // The end is moved before the beginning, so at no moment does the trip end before it starts.
    const int second =
        travel({{u"GDZIE", u"Lublin"_s}, {u"CZAS_DO", day(2024, 3, 7)}, {u"CZAS_OD", day(2024, 3, 7)}});
    hire(u"Abacki", u"Jan");
    ASSERT_TRUE(PDM->PracownikT->Locate(u"Nazwisko"_s, u"Nowak"_s));
    // Closes one master after the other. Printing has to open it again and still return to the
    // second trip, not to the first row of Nowak or of Abacki.
    for (RADOTable *master : {&*PDM->ZatrT, &*PDM->PracownikT}) {
        ASSERT_TRUE(JDM->DelegacjeT->Locate(u"X_I"_s, second));
        master->Close();
        EXPECT_THAT(print(order), HasSubstr("dlaNowak Anna stanowisko doLublin"));
        EXPECT_EQ(JDM->DelegacjeT[u"X_I"].AsInteger(), second);
    }
}

TEST_F(TripPapers, AbroadAdvanceAndSettlementSayTheirCurrency) {
    travel({{u"PODROZ", 1},
            {u"X_I_KRAJDOC", germany},
            {u"X_I_WALUTY_ZAL", euro},
            {u"KWOTA_ZAL", 150},
            {u"ZALICZKA_KRAJ", 20},
            {u"IL_DIETY_ZAGR", 1}});
    const std::string page = print(foreignOrder);
    EXPECT_THAT(page, HasSubstr("20,00 PLN słownie *dwa*zer*0/100 150,00 EUR słownie *jed*pię*zer*0/100"));
    EXPECT_THAT(page, HasSubstr("kraj docelowyNiemcy"));
    // 49 euro at 4 złote, less both advances
    EXPECT_THAT(print(foreignBill),
                HasSubstr("Kwituję odbiór -424,00 PLN słownie minus *czt*dwa*czt*0/100 PLN"));
    EXPECT_EQ(valueOf(foreignBill, u"Do_zwrotu"), emptyCell);

    JDM->DelegacjeT->Edit();
    // Now the settlement is in euro: 49 less 150, less the 20 złote that are 5 euro at this rate,
    // makes -106. The cell for the other currency has to be empty, just as its counterpart was
    // before.
    JDM->DelegacjeT[u"ROZLICZENIE"].SetAsInteger(1);
    JDM->DelegacjeT->Post();
    EXPECT_THAT(print(foreignBill), HasSubstr("Kwituję odbiór -106,00 EUR"));
    EXPECT_EQ(valueOf(foreignBill, u"Do_zwrotuPLN"), emptyCell);

    // A country without a currency must not stop the print; its cell merely stays empty.
    ExecQuery(u"UPDATE KRAJEDOC SET X_I_WALUTY=0"_s, false, 60);
    print(foreignBill);
    EXPECT_EQ(valueOf(foreignBill, u"Waluta_kraju_docelowego"), emptyCell);
}

TEST_F(TripPapers, AnOrderThatIsStillBeingEnteredShowsItsJourneysAndCountry) {
    JDM->DelegacjeT->Reopen();
    JDM->DelegacjeT->Insert();
    // The trip has no stored row yet, so its journey must be found through the record that is
    // being entered.
    add(*JDM->PozDelegacjeT, {{u"SKAD", u"Łódź"_s}});
    EXPECT_THAT(print(order), HasSubstr("Łódź"));
    JDM->DelegacjeT[u"X_I_KRAJDOC"].SetAsInteger(germany);
    EXPECT_THAT(print(foreignOrder), HasSubstr("kraj docelowyNiemcy"));
    // Neither print may post or drop what the user is typing. Cancel then discards the trip.
    EXPECT_EQ(JDM->DelegacjeT->State(), TDataSetState::Insert);
    JDM->DelegacjeT->Cancel();
}
