#include "payroll/system_fields/statutory_sets.h"

#include "main/data_file.h"

#include <QDate>

using namespace Qt::StringLiterals;

namespace {

// Where it is empty the calendars give the coefficient of leave equivalents. A firm whose week hasn't five
// days leaves it to them.
constexpr QStringView leftToCalendars = u"Wsp_ekwiwalentu";
// The next quarter has another one, also while nobody knows it.
constexpr QStringView ofOneQuarter = u"Wskaznik_waloryzacji";

// Each line of the file is a column of the table: its name, then its amount in the first set, the second …
std::optional<Money> amountIn(const QStringList &line, qsizetype set) {
    const QString cell = set > 0 ? line.value(set) : QString();
    return cell.isEmpty() ? std::nullopt : std::optional(Money::fromText(cell));
}

Variant dateIn(const QStringList &line, qsizetype set) {
    return Variant::dateTime(fromQDate(QDate::fromString(line.value(set), Qt::ISODate)));
}

// Known is the set of the file that held when the installation's last one began.
std::optional<Money> amountAfter(const ParameterSet &last, const QStringList &line, qsizetype known,
                                 qsizetype added) {
    const Money stored = last.find(line.front()).value_or(Money());
    if (stored == Money() && line.front() == leftToCalendars)
        return {};
    const std::optional<Money> byLaw = amountIn(line, added);
    if (!byLaw && line.front() == ofOneQuarter)
        return {};
    const bool isChanged = byLaw && byLaw != amountIn(line, known);
    return isChanged || stored == Money() ? byLaw : stored;
}

// The set of the file that the law had on that day; 0 when it begins later.
qsizetype setOfFileOn(const QStringList &starts, TDateTime day) {
    qsizetype set = 0;
    while (set + 1 < starts.size() && dateIn(starts, set + 1).toDateTime() <= day)
        ++set;
    return set;
}

bool holdsAmount(const QStringList &line) {
    return line.front() != u"Od" && line.front() != u"Do" && line.front() != leftToCalendars;
}

} // namespace

std::vector<LateAmounts> amountsKnownSince(TDataSet &sets) {
    const std::vector<QStringList> lines = rowsOfDataFile(u"statutory_parameters.tsv"_s);
    std::vector<LateAmounts> all;
    QStringList lackedBefore;
    for (; !sets.Eof(); sets.Next()) {
        const TDateTime from = sets[u"Od"].AsDateTime(), to = sets[u"Do"].AsDateTime();
        const qsizetype byLaw = setOfFileOn(lines.front(), from),
                        lastByLaw = setOfFileOn(lines.front(), std::max(from, to));
        const bool isDelivered = sets[u"X_F7"].AsInteger() == 0; // nobody has entered it
        LateAmounts late = {.set = sets[u"X_I"].AsInteger()};
        QStringList lacked;
        for (const QStringList &line : lines) {
            if (!holdsAmount(line))
                continue;
            const TField *field = sets.FindField(line.front());
            const std::optional<Money> amount = amountIn(line, byLaw);
            // An empty column is copied as 0.
            if (field && amount && amount == amountIn(line, lastByLaw) && // it holds for all of the set
                (isDelivered ? field->IsNull()
                             : field->AsCurrency() == Money() && lackedBefore.contains(line.front()))) {
                late.columns.emplace_back(line.front(), *amount);
                lacked += line.front();
            }
        }
        lackedBefore = lacked;
        if (!lacked.isEmpty())
            all.push_back(std::move(late));
    }
    return all;
}

std::vector<SqlParameters> statutorySetsAfter(const ParameterSet *last) {
    const std::vector<QStringList> lines = rowsOfDataFile(u"statutory_parameters.tsv"_s);
    const QStringList &starts = lines.front();
    const qsizetype known = last ? setOfFileOn(starts, last->Od) : 0;

    std::vector<SqlParameters> rows;
    for (qsizetype added = known + 1; added < starts.size(); ++added) {
        SqlParameters &row = rows.emplace_back();
        for (const QStringList &line : lines) {
            const QString &name = line.front();
            if (name == u"Od" || name == u"Do")
                row.emplace_back(name, dateIn(line, added));
            else if (const auto amount =
                         last ? amountAfter(*last, line, known, added) : amountIn(line, added))
                row.emplace_back(name, *amount);
        }
    }
    return rows;
}
