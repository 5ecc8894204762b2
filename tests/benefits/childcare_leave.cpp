/*
 * Checks leave that parents take for a child, first as plain rules and then through the database.
 * The plain tests ask whether a request is refused, given earlier requests and the child, and how
 * accepted leave is divided into benefit periods. The fixture adds a father and his child, and its
 * tests post requests to see which other entries block them, which sickness cards they create and
 * what a certificate later reports. A refusal is compared by its full text, an empty one meaning
 * that the request stands.
 */
#include "benefits/on_sick_leave.h"
#include "benefits/sickness/leave_for_child.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The last day is included, so days = 1 gives equal dates. Paternity requests leave weeks and
// percentage at 0.
ChildLeaveRequest request(TDateTime from, int days, int weeks = 0, int percent = 0) {
    return {.DATA_OD = from, .DATA_DO = from + days - 1, .WYMIAR = weeks, .RODZAJ_ZAS = percent};
}

// Jan Nowak has a daughter who was born on 1 February 2024.
class WithChild : public OnSickLeave {
protected:
    void SetUp() override {
        OnSickLeave::SetUp();
        // Paternity leave is refused unless the employee is recorded as the father, so the sex is
        // set before any request is made.
        change(*PDM->PracDaneT, {{u"Plec", 1}});
        updateRow(*PDM->PracownikT, PDM->PracownikT[u"X_I"].AsInteger(),
                  {{u"Data_zatrudnienia"_s, Variant::dateTime(day(2020, 1, 1))}});
        PDM->PracownikT->Requery();
        child = add(*PDM->DzieciT,
                    {{u"Nazwisko", u"Nowak"_s}, {u"Imie", u"Ewa"_s}, {u"Data_urodzenia", in2024(2, 1)}});
        reported();
    }

    // Posts a request dated 21 days before the leave and returns its key. The values in more are
    // set last and can replace the defaults, for instance the kind of leave.
    static int ask(int kind, TDateTime from, TDateTime to, Values more = {}) {
        RADOTable &requests = *ZDM->DzieciWnioskiUrlT;
        requests.Reopen();
        requests.Insert();
        // A refusal leaves Post by an exception. Cancelling on the way out keeps the refused row
        // from staying in the table and getting in the way of the next request.
        const Finally leaveNothingHalfDone([&] { requests.Cancel(); });
        for (const auto &[name, value] : std::initializer_list<std::pair<QStringView, Variant>>{
                 {u"RODZAJ_URL", kind}, {u"DATA_WNIOSKU", from - 21}, {u"DATA_OD", from}, {u"DATA_DO", to}})
            requests.FieldByName(name).SetValue(value);
        for (const auto &[name, value] : more)
            requests.FieldByName(name).SetValue(value);
        requests.Post();
        return requests[u"X_I"].AsInteger();
    }

    int child = 0;
};

} // namespace

TEST(LeaveForChild, ParentalLeaveHasItsLimits) {
    const Child child{.Data_urodzenia = in2024(2, 1)};
    // An earlier request for 100 days at 100%. The limit is weeks times seven: 32 weeks are 224
    // days, so 124 more fit and 125 do not, and 34 weeks for twins are 238.
    const ChildLeaveRequest full = request(in2024(3, 10), 100, 32, 100);
    // The percentage must suit the one before: 60 may follow 100, but 80 may not, and after 80
    // only 80 will do. The child turns 6 in 2030, so ten days from 22 December end on the last day
    // allowed, and an eleventh falls into 2031.
    const struct {
        const char *name;
        ChildLeaveRequest asked;
        std::vector<ChildLeaveRequest> others;
        QString refusal;
    } cases[] = {
        {"224 days", request(in2024(9, 1), 124, 32, 60), {full}, {}},
        {"225 days",
         request(in2024(9, 1), 125, 32, 60),
         {full},
         u"Przekroczona ilość dni na urlop rodzicielski"_s},
        {"238 days for twins",
         request(in2024(9, 1), 239, 34, 80),
         {},
         u"Przekroczona ilość dni na urlop rodzicielski"_s},
        {"both extents",
         request(in2024(9, 1), 10, 34, 60),
         {full},
         u"Znaleziono wcześniejsze wnioski z innym wymiarem."_s},
        {"80 after 100",
         request(in2024(9, 1), 10, 32, 80),
         {full},
         u"Procent zasiłku w poprzednim wniosku wynosi 100, więc w tym musi wynosić 60 lub 100"_s},
        {"60 after 80",
         request(in2024(9, 1), 10, 32, 60),
         {request(in2024(3, 1), 10, 32, 80)},
         u"Procent zasiłku w poprzednim wniosku wynosi 80, więc w tym również musi wynosić 80"_s},
        {"the year of the 6th birthday", request(day(2030, 12, 22), 10, 32, 60), {}, {}},
        {"after it",
         request(day(2030, 12, 22), 11, 32, 60),
         {},
         u"Urlop rodzicielski przysługuje do końca roku, w którym dziecko ukończyło 6 lat"_s},
    };
    for (const auto &[name, asked, others, refusal] : cases)
        EXPECT_EQ(refusalOfParental(asked, others, child), refusal) << name;
    EXPECT_EQ(noteOnParental(32), QString());
    EXPECT_TRUE(noteOnParental(64).contains(u"wymiar 64 tygodni"));
}

TEST(LeaveForChild, PaternityLeaveEndsWithAnAge) {
    const TDateTime birth = day(2020, 5, 15);
    // The second child was adopted at five, the third at eight with school postponed. Both dates
    // matter, because two limits apply to adopted children: two years from the adoption, and an
    // age.
    const Child own{.Data_urodzenia = birth}, adopted{birth, day(2026, 1, 10)},
        postponed{birth, day(2028, 6, 1), true};
    // The last day of the leave is what counts for one's own child: 14 days from 2 May 2022 end on
    // the second birthday and pass, one day later they do not. The adopted child turns 7 on 15 May
    // 2027, so leave that ends on the 14th passes. In January 2028 both limits are exceeded, and
    // the refusal names the two years. With school postponed the age limit is 10.
    const struct {
        const char *name;
        TDateTime from;
        int days;
        const Child &child;
        QString refusal;
    } cases[] = {
        {"too long", day(2021, 1, 1), 15, own, u"Przekroczona ilość dni na urlop ojcowski"_s},
        {"until the 2nd birthday", day(2022, 5, 2), 14, own, {}},
        {"a day later", day(2022, 5, 3), 14, own,
         u"Urlop ojcowski przysługuje w ciągu 2 lat od daty urodzenia dziecka"_s},
        {"adopted", day(2027, 5, 10), 5, adopted, {}},
        {"at school", day(2027, 5, 15), 5, adopted,
         u"Urlop ojcowski przysługuje do ukończenia 7 roku życia przez dziecko przysposobione"_s},
        {"long after the adoption", day(2028, 1, 11), 5, adopted,
         u"Urlop ojcowski przysługuje w ciągu 2 lat od daty przysposobienia dziecka"_s},
        {"school postponed", day(2029, 5, 15), 5, postponed, {}},
        {"at school at last", day(2030, 5, 15), 5, postponed,
         u"Urlop ojcowski przysługuje do ukończenia 10 roku życia przez dziecko przysposobione przy odroczonym obowiązku szkolnym"_s},
    };
    for (const auto &[name, from, days, child, refusal] : cases)
        EXPECT_EQ(refusalOfPaternity(request(from, days), {}, child), refusal) << name;
}

TEST(LeaveForChild, LeaveBecomesBenefitsByMonthAndPercentage) {
    using P = BenefitPeriod;
    // 83 days from 10 March reach 31 May. The first 42 days have kind 19, 22 in March and 20 in
    // April, and the rest kind 14. Periods also end with the month, so both cuts fall into this
    // leave.
    const ChildLeaveRequest first = request(in2024(3, 10), 83, 32, 100);
    EXPECT_THAT(parentalPeriods(first, {}),
                ElementsAre(P{in2024(3, 10), in2024(3, 31), 19}, P{in2024(4, 1), in2024(4, 20), 19},
                            P{in2024(4, 21), in2024(4, 30), 14}, P{in2024(5, 1), in2024(5, 31), 14}));
    // The earlier request has used up the 42 days, so this one starts with kind 14 at once. After
    // one of 39 days, below, three days of kind 19 remain.
    EXPECT_THAT(parentalPeriods(request(in2024(6, 3), 3, 32, 100), {{first}}),
                ElementsAre(P{in2024(6, 3), in2024(6, 5), 14}));
    EXPECT_THAT(parentalPeriods(request(in2024(6, 3), 5, 32, 100), {{request(in2024(3, 1), 39, 32, 100)}}),
                ElementsAre(P{in2024(6, 3), in2024(6, 5), 19}, P{in2024(6, 6), in2024(6, 7), 14}));
    // At 80% there is no division after 42 days; the leave has one kind, 15, throughout.
    EXPECT_THAT(parentalPeriods(request(in2024(6, 3), 3, 32, 80), {}),
                ElementsAre(P{in2024(6, 3), in2024(6, 5), 15}));
    EXPECT_THAT(paternityPeriods(request(in2024(1, 25), 14)),
                ElementsAre(P{in2024(1, 25), in2024(1, 31), 11}, P{in2024(2, 1), in2024(2, 7), 11}));
}

TEST_F(WithChild, ARequestIsHeldAgainstEverythingElse) {
    const auto refusal = [&](TDateTime from, TDateTime to, Values more = {}) {
        return refusalOf([&] { ask(ChildLeave::paternity, from, to, more); });
    };
    // This request is accepted and stays in the table, and the next one collides with it on a
    // single shared day, 5 March.
    EXPECT_EQ(refusal(in2024(3, 1), in2024(3, 5)), QString());
    EXPECT_EQ(refusal(in2024(3, 5), in2024(3, 6)), u"Znaleziono inny wniosek w tym samym okresie od .. do"_s);
    EXPECT_EQ(refusal(in2024(3, 8), in2024(3, 6)), u"Data od nie może być większa od daty do"_s);
    EXPECT_EQ(refusal(in2024(3, 8), in2024(3, 8), {{u"RODZAJ_URL", 1}}), u"Proszę podać procent zasiłku"_s);
    EXPECT_EQ(refusal(day(2019, 3, 1), day(2019, 3, 2)),
              u"Wpis poza okresem zatrudnienia (01-01-2020 - >>)"_s);
    // Other absences are compared only when the request is to make cards. The entries below are a
    // leave, an unpaid absence and an illness, each overlapping its request by a day, and each has
    // a message of its own.
    const Values makesCards = {{u"ZAS_AUTO", true}};
    putLeave(rdUrlopWypoczynkowy, in2024(4, 1), in2024(4, 5));
    EXPECT_EQ(refusal(in2024(4, 5), in2024(4, 6), makesCards),
              u"W karcie urlopowej znaleziono wpisy w tym samym okresie od .. do"_s);
    putAbsence(TGlobalKNBuf::unpaidLeave, in2024(4, 6), in2024(4, 7));
    EXPECT_EQ(refusal(in2024(4, 6), in2024(4, 6), makesCards),
              u"W nieobecnościach znaleziono wpisy w tym samym okresie od .. do"_s);
    putSickness(BenefitAbsence::sickness, in2024(4, 8), in2024(4, 9));
    EXPECT_EQ(refusal(in2024(4, 9), in2024(4, 10), makesCards),
              u"W karcie zasiłkowej znaleziono inne wpisy w tym samym okresie od .. do"_s);
    // The same dates pass without cards. This also shows that the refused attempt before left no
    // request behind, since that would now be in the way.
    EXPECT_EQ(refusal(in2024(4, 9), in2024(4, 10)), QString()) << "it makes no cards";
    // Comes last, because from here on paternity requests are refused for this employee.
    change(*PDM->PracDaneT, {{u"Plec", 0}});
    EXPECT_EQ(refusal(in2024(5, 1), in2024(5, 2)), u"Urlop ojcowski przysługuje wyłącznie ojcu dziecka "_s);
}

TEST_F(WithChild, AnApprovedRequestMakesItsCards) {
    const int request = ask(ChildLeave::paternity, in2024(3, 25), in2024(4, 5), {{u"ZAS_AUTO", true}});
    const QString link = u"%1|%2"_s.arg(request).arg(child);
    // The leave crosses a month, so there are two cards, 7 days in March and 5 in April. Both
    // carry the keys of the request and the child, by which they are found again later.
    EXPECT_THAT(onCards(u"R_NIEOB, IL_DNI_ZAS, RIP_ZASILKU, SERIA, X_I_WNIOSKU, X_I_DZIECKA"),
                ElementsAre(u"11|7|10|-|"_s + link, u"11|5|10|-|"_s + link));

    RADOTable &requests = *ZDM->DzieciWnioskiUrlT;
    // As long as its cards exist a request can be neither deleted nor edited. Once they are gone,
    // deleting works.
    EXPECT_EQ(refusalOf([&] { requests.Delete(); }),
              u"W karcie zasiłkowej istnieją wpisy powiązane z tym urlopem"_s);
    EXPECT_THROW(requests.Edit(), AbortException);
    sql(u"DELETE FROM KART_ZAS"_s);
    requests.Delete();
    EXPECT_THAT(stored(u"SELECT X_I FROM DZIECI_WNIOSKIURL"_s), IsEmpty());

    reported();
    // With STATUS 1 the request is saved but makes no cards, and the user is told so.
    ask(ChildLeave::paternity, in2024(3, 25), in2024(4, 5), {{u"ZAS_AUTO", true}, {u"STATUS", 1}});
    EXPECT_TRUE(reported().contains(u"Wpis w karcie zasiłkowej nie został dodany."));
    EXPECT_THAT(onCards(u"X_I"), IsEmpty());
}

TEST_F(WithChild, CertificatesTellWhatWasTaken) {
    // A second child born one day later is still recognised as a twin. Adding her moves the table,
    // so it is set back to the first child before the requests are made.
    add(*PDM->DzieciT, {{u"Nazwisko", u"Nowak"_s}, {u"Imie", u"Iga"_s}, {u"Data_urodzenia", in2024(2, 2)}});
    PDM->DzieciT->Locate(u"X_I"_s, child);
    const Values twins = {{u"WYMIAR", 34}, {u"RODZAJ_ZAS", 80}, {u"PODSTAWA_PRAWNA", u"art. 182[1a]"_s}};
    ask(ChildLeave::parental, in2024(3, 1), in2024(3, 10), twins);
    ask(ChildLeave::parental, in2024(4, 1), in2024(4, 5),
        {{u"WYMIAR", 34}, {u"RODZAJ_ZAS", 80}, {u"PODSTAWA_PRAWNA", u"art. 182[1c]"_s}});
    ask(ChildLeave::parental, in2024(6, 1), in2024(6, 5), twins);
    // Counted up to 31 May: 10 days in March and 5 in April make 15 in two parts, one of them
    // under the other article. The request for June is left out.
    const ChildLeaveTaken taken =
        ZDM->GetDniUrlopOjcowskiRodzicielski(ChildLeave::parental, child, in2024(5, 31));
    EXPECT_EQ(taken.days, 15);
    EXPECT_EQ(taken.IloscCzesci, 2);
    EXPECT_EQ(taken.IloscCzesciArt821c, 1);
    EXPECT_EQ(taken.artykul, u" (na podstawie art. 182[1a]) "_s);
    EXPECT_EQ(taken.InneDzieci, u", Iga Nowak"_s);
    // A leave that is under way on the given day counts up to that day: 10 + 2 = 12.
    EXPECT_EQ(ZDM->GetDniUrlopOjcowskiRodzicielski(ChildLeave::parental, child, in2024(4, 2)).days, 12)
        << "he has left within it";
    EXPECT_EQ(ZDM->GetDniUrlopOjcowskiRodzicielski(ChildLeave::paternity, child, in2024(5, 31)).days, 0);
}
