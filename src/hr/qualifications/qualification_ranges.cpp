/*
 * Compares a grade or a stored rank with limits and throws a message naming those limits when the
 * value lies outside, so a call that returns has passed. The qualification's own limits are read
 * from KWALIFIKACJE by its key. Grades are compared as they come, ranks after adding 1, because
 * the columns hold ranks as they are shown.
 */
#include "hr/qualifications/qualification_ranges.h"

#include "foundation/lib_general.h"
#include "platform/ado/ado_query.h"
#include "tables/row_by_key.h"

using namespace Qt::StringLiterals;

namespace {

// Asked of the server: a host's filter on the library must not lift a range.
std::unique_ptr<TADOQuery> rangesOf(int qualification) {
    return rowByKey(u"SELECT [NAZWA], [Zakres_od], [Zakres_do], [Zakr_prior_od], [Zakr_prior_do] "
                    u"FROM KWALIFIKACJE WITH (NOLOCK)"_s,
                    qualification);
}

[[noreturn]] void refuseGrade(const TADOQuery &qualification, bool tooLow, int from, int to) {
    const QString reason = tooLow ? u"Ocena spoza zakresu, poniżej zakresu od."_s
                                  : u"Ocena spoza zakresu, powyżej zakresu do."_s;
    Lib::RaiseException(u"%1\r\nZakres ocen dla kwalifikacji : %2\r\nod %3 do %4"_s.arg(
        reason, qualification.FieldByName(u"NAZWA").AsString().trimmed(), QString::number(from),
        QString::number(to)));
}

} // namespace

void checkGrade(int qualification, int grade) {
    const auto ranges = rangesOf(qualification);
    const int from = ranges->FieldByName(u"Zakres_od").AsInteger(),
              to = ranges->FieldByName(u"Zakres_do").AsInteger();
    // An end of 0 is skipped: with 0 and 6, grade 7 is refused and grade -2 passes.
    const bool tooLow = from > 0 && grade < from;
    if (tooLow || (to > 0 && grade > to))
        refuseGrade(*ranges, tooLow, from, to);
}

void checkGradeOnScale(int qualification, int grade) {
    constexpr int lowest = 0, highest = 10;
    // The row is read just for a refusal, to put the name into the message.
    if (grade < lowest || grade > highest)
        refuseGrade(*rangesOf(qualification), grade < lowest, lowest, highest);
}

void checkRank(int qualification, int rank) {
    const auto ranges = rangesOf(qualification);
    const int from = ranges->FieldByName(u"Zakr_prior_od").AsInteger(),
              to = ranges->FieldByName(u"Zakr_prior_do").AsInteger();
    // The lower end switches the check on. With 3 to 5, stored ranks 2 to 4 pass, and stored 5 is
    // refused because it is shown as 6.
    if (from > 0 && (rank + 1 < from || (to > 0 && rank + 1 > to)))
        Lib::RaiseException(u"Priorytet nie mieści się w zakresie (%1-%2)"_s.arg(from).arg(to));
}

int lowestRank(int qualification) {
    // A range from 3 gives 2; a caller must test for -1 before storing the result.
    return rangesOf(qualification)->FieldByName(u"Zakr_prior_od").AsInteger() - 1;
}
