/*
 * Answers what value a field had in a period, from the rows of FIELDHIST that hold its earlier
 * values. Most typed readers go through valueInPeriod, which takes the rows from historyOf, lets
 * textInPeriod pick one and converts its text. historyOf has three sources, in this order: a
 * choice held in formerChoices, the histories kept in memory while somebody holds the result of
 * keepHistories, and a query. It sorts recorded rows by beginning, on which textInPeriod relies.
 * The constructor also connects forEachEarlierValue to the readers, so they must exist before that
 * is called.
 */
#include "main/field_history/history_readers.h"

#include "foundation/dates/calendar_dates.h"
#include "main/field_history/earlier_values.h"
#include "main/field_history/former_choices.h"
#include "platform/ado/ado_connection.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "tables/description/upkeep.h"
#include "tables/rado_history.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/lookup_queries.h"

#include <map>

using namespace Qt::StringLiterals;

namespace {

constexpr int withThatValue = 0, withAnotherValue = 2; // modes of CommonPeriodsFromHist

// Text that doesn't begin with a capital T, even an empty one, is false; so a flag, unlike a
// number, is never unreadable.
std::optional<bool> recordedFlag(const QString &text) { return text.startsWith(u'T'); } // "Tak", "True"

std::optional<int> recordedInteger(const QString &text) {
    bool isNumber = false;
    const int value = text.toInt(&isNumber);
    return isNumber ? std::optional(value) : std::nullopt;
}

std::optional<Money> recordedAmount(const QString &text) {
    constexpr double largestAmount = 9e14;
    const std::optional<double> number = readFloat(text);
    // An amount of 9e14 or more, either way, counts as unreadable and never reaches Money; NaN
    // fails the comparison too.
    return number && std::abs(*number) < largestAmount ? std::optional(Money::fromDouble(*number))
                                                       : std::nullopt;
}

// The queries stay open. A change of the firm closes them; they may also be older than the connection.
bool askAboutField(TADOQuery &query, const QString &table, const QString &field, int key) {
    if (TADOConnection *company = sqlConnection(companyDatabase); query.Connection() != company)
        query.SetConnection(company);
    return askLookupQuery(query, {table, field, key});
}

QString dayInHint(TDateTime day) { return day != 0 ? dateToStr(day) : u"       >>       "_s; }

std::function<void(const TField &, const TakeEarlierValue &)> earlierValues; // of the readers that exist

} // namespace

HistoryReaders::HistoryReaders() {
    FieldHistT->BeforeOpen = handler(this, &HistoryReaders::FieldHistTBeforeOpen);
    // Goes through historyOf, so outside callers get the same held choices, kept rows and order as
    // the readers. It captures this, which must outlive those calls.
    earlierValues = [this](const TField &field, const TakeEarlierValue &take) {
        for (const EarlierValue &row : historyOf(field))
            take(row.from, row.to, row.text.toString());
    };
}

void forEachEarlierValue(const TField &field, const TakeEarlierValue &take) { earlierValues(field, take); }

// The rows are deleted only when widen() returns true; doing it at each opening would take the
// valid values recorded since.
void HistoryReaders::FieldHistTBeforeOpen() {
    // What versions with the narrow column recorded for these fields is not valid any more.
    if (upkeep::widen(*FieldHistT, u"Value"))
        for (const QStringView field :
             {u"GenRcaDra", u"Przychod_ub_rok", u"Najnizsza_podstER", u"Znak_nr_decyzji_pokontr"})
            ClearHistoryField(u"Owners"_s, field.toString());
    upkeep::addIndexes(*FieldHistT);
}

// --- The rows

struct HistoryReaders::Kept {
    // A record without any history keeps an empty inner map, which spares it a second query.
    std::map<std::pair<int, QString>, std::map<QString, History>> records; // field names in capitals
    ado::WriteLog::Mark logMark = 0;
};

// kept is only a weak pointer: the callers own the store, and it goes when the last of them lets
// go. A call made while another holds it gets the same store, so nested holders share their rows.
std::shared_ptr<void> HistoryReaders::keepHistories() {
    const std::shared_ptr<Kept> all = kept.expired() ? std::make_shared<Kept>() : kept.lock();
    kept = all;
    return all;
}

// The queries whose rows come here must select X_I, Od, Do and Value. The value stays a Variant so
// that CommonPeriodsFromHist can still tell a null.
HistoryReaders::EarlierValue HistoryReaders::earlierValueIn(const TDataSet &row) {
    return {row[u"X_I"].AsInteger(), row[u"Od"].AsDateTime(), row[u"Do"].AsDateTime(), row[u"Value"].Value()};
}

// The first question about a record loads the rows of all its fields with one query, and the maps
// answer the later ones. The result is a copy, so clearing the store afterwards doesn't touch what
// a caller has.
HistoryReaders::History HistoryReaders::keptHistoryOf(Kept &all, const QString &TableName,
                                                      const QString &FieldName, int IRec) {
    if (TADOConnection *company = sqlConnection(companyDatabase)) {
        // exchange() moves the mark forward at each call, so a write is judged once. The store is
        // dropped if FIELDHIST was written since the old mark, or if the log doesn't reach back
        // that far and can't tell. Equal marks end the test at once.
        const ado::WriteLog &log = company->Writes();
        if (const auto since = std::exchange(all.logMark, log.mark());
            since != all.logMark &&
            (!log.knowsAllSince(since) || log.tablesSince(since).contains(u"FIELDHIST")))
            all.records.clear();
    }
    auto record = all.records.find({IRec, TableName});
    if (record == all.records.end()) {
        const auto rows = selectRows(u"SELECT [X_I],[X_FieldName],[Od],[Do],[Value] FROM FIELDHIST "
                                     u"WHERE [X_IRec]=:IRec AND [X_TableName]=:TableName"_s,
                                     {{u"IRec"_s, IRec}, {u"TableName"_s, TableName}});
        record = all.records.try_emplace({IRec, TableName}).first;
        for (const TDataSet &row : rows)
            record->second[row[u"X_FieldName"].AsString().toUpper()].push_back(earlierValueIn(row));
    }
    if (record->second.empty()) // as nearly always, and a position asks some fifty times
        return {};
    const auto field = record->second.find(FieldName.toUpper());
    return field == record->second.end() ? History() : field->second;
}

// A held choice wins over whatever is recorded: it becomes the only row, open at both ends, so it
// meets any period. A held null gives an empty history, for which valueInPeriod returns
// withoutHistory.
HistoryReaders::History HistoryReaders::historyOf(const QString &TableName, const QString &FieldName,
                                                  int IRec) {
    if (!formerChoices::held.empty())
        if (const auto choice = formerChoices::held.find({TableName, IRec, FieldName.toUpper()});
            choice != formerChoices::held.end())
            return choice->second.isNull() ? History()
                                           : History{{.ide = 0, .from = 0, .to = 0, .text = choice->second}};
    History history;
    if (const std::shared_ptr<Kept> all = kept.lock()) {
        history = keptHistoryOf(*all, TableName, FieldName, IRec);
    } else {
        for (askAboutField(*FieldHistQ2, TableName, FieldName, IRec); !FieldHistQ2->Eof();
             FieldHistQ2->Next())
            history.push_back(earlierValueIn(*FieldHistQ2));
    }
    // Not by the server, for which the two forms of an open beginning, null and 0, differ.
    std::ranges::sort(history, {}, [](const EarlierValue &row) { return std::pair(row.from, row.ide); });
    return history;
}

// Takes the key from the owner's current row, so the table must stand on the record that is meant.
// A field of a dataset that is no RADOTable has no history.
HistoryReaders::History HistoryReaders::historyOf(const TField &field) {
    const auto *owner = dynamic_cast<const RADOTable *>(field.DataSet());
    if (!owner)
        return {};
    return historyOf(owner->TableName, field.FieldName,
                     owner->FieldByName(owner->PrimaryKeyField).AsInteger());
}

// Goes backwards from the last beginning and stops at the first row that meets the period. With
// "A" from 1 January to 31 March and "B" from 1 April to 30 June, the period 1 March to 30 April
// meets both and gives "B". No result means no such row, which differs from a row with an empty
// text.
std::optional<QString> HistoryReaders::textInPeriod(const History &history, TDateTime from, TDateTime to) {
    for (auto row = history.rbegin(); row != history.rend(); ++row)
        if (CommonPeriods(row->from, row->to, from, to))
            return row->text.toString();
    return std::nullopt;
}

// While nobody holds the histories, one query tells whether there is a row, without reading them
// all; otherwise the kept rows answer.
bool HistoryReaders::HistIsEmpty(const QString &TableName, const QString &FieldName, int IRec) {
    return kept.expired() ? !askAboutField(*FieldHistQ1, TableName, FieldName, IRec)
                          : historyOf(TableName, FieldName, IRec).empty();
}

bool HistoryReaders::HasFieldHistoryValues(const RADOTable &Table, const QString &FieldName) {
    const TField *key = Table.FindField(Table.PrimaryKeyField);
    // A new row whose key is still null ends here, before anything is asked.
    return Table.DoHistory && key && !key->IsNull() &&
           !HistIsEmpty(Table.TableName, FieldName, key->AsInteger());
}

bool HistoryReaders::CommonPeriodsFromHistVal(const QString &TableName, const QString &FieldName, int IRec,
                                              TDateTime OdDaty2, TDateTime DoDaty2, QString &Value) {
    const std::optional<QString> text = textInPeriod(historyOf(TableName, FieldName, IRec), OdDaty2, DoDaty2);
    if (text)
        Value = *text;
    return text.has_value();
}

// Compared here, as the server would compare: it can't, where the value is stored coded.
bool HistoryReaders::CommonPeriodsFromHist(const QString &TableName, const QString &FieldName,
                                           const QString &Value, int IRec, TDateTime OdDaty2,
                                           TDateTime DoDaty2, int Mode) {
    if (Mode != withThatValue && Mode != withAnotherValue)
        return false;
    return std::ranges::any_of(historyOf(TableName, FieldName, IRec), [&](const EarlierValue &row) {
        // Spaces at the ends and the case of letters don't count, so a recorded "Tak " matches
        // "tak". A null row counts in neither mode, not even as another value.
        const bool same = row.text.toString().trimmed().compare(Value.trimmed(), Qt::CaseInsensitive) == 0;
        return !row.text.isNull() && same == (Mode == withThatValue) &&
               CommonPeriods(row.from, row.to, OdDaty2, DoDaty2);
    });
}

void HistoryReaders::ClearHistory(const QString &TableName, int IRec) {
    // The table's name is needed beside the key, as FIELDHIST holds the rows of many tables and
    // their keys may coincide.
    changeUncounted(companyDatabase,
                    u"DELETE FROM FIELDHIST WHERE [X_TableName]=:TableName AND [X_IRec]=:IRec"_s,
                    {{u"TableName"_s, TableName}, {u"IRec"_s, IRec}});
}

void HistoryReaders::ClearHistoryField(const QString &TableName, const QString &FieldName) {
    changeUncounted(companyDatabase,
                    u"DELETE FROM FIELDHIST WHERE [X_TableName]=:TableName AND [X_FieldName]=:FieldName"_s,
                    {{u"TableName"_s, TableName}, {u"FieldName"_s, FieldName}});
}

// --- Values by their kind

template <typename Value, typename Reading>
Value HistoryReaders::valueInPeriod(const TField &field, TDateTime from, TDateTime to, Value withoutHistory,
                                    Value withoutRow, Reading read) {
    // Suppose an integer field is 5 now and its one row says "3" from 1 January to 31 March.
    // February gives 3. May gives withoutRow: 5 from GetIntValueFromHist, but 0 from
    // GetIntValueFromHistDef with Default 0. If the row said "x", February would give withoutRow
    // as well. Without any rows both give 5, the withoutHistory.
    const History history = historyOf(field);
    if (history.empty())
        return withoutHistory;
    const std::optional<QString> text = textInPeriod(history, from, to);
    return text ? read(*text).value_or(withoutRow) : withoutRow;
}

bool HistoryReaders::GetBooleanValueFromHist(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2) {
    return GetBooleanValueFromHistDef(AField, OdDaty2, DoDaty2, AField.AsBoolean());
}

bool HistoryReaders::GetBooleanValueFromHistDef(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2,
                                                bool Default) {
    return valueInPeriod(AField, OdDaty2, DoDaty2, AField.AsBoolean(), Default, recordedFlag);
}

bool HistoryReaders::GetBooleanValueFromHistOnly(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2,
                                                 bool Default) {
    return valueInPeriod(AField, OdDaty2, DoDaty2, Default, Default, recordedFlag);
}

int HistoryReaders::GetIntValueFromHist(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2) {
    return GetIntValueFromHistDef(AField, OdDaty2, DoDaty2, AField.AsInteger());
}

int HistoryReaders::GetIntValueFromHistDef(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2,
                                           int Default) {
    return valueInPeriod(AField, OdDaty2, DoDaty2, AField.AsInteger(), Default, recordedInteger);
}

int HistoryReaders::GetSmallIntValueFromHist(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2) {
    return GetSmallIntValueFromHistDef(AField, OdDaty2, DoDaty2, AField.AsInteger());
}

int HistoryReaders::GetSmallIntValueFromHistDef(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2,
                                                int Default) {
    // Such a field is recorded by the text it shows, so codeShownAs has to find the code for it; a
    // text that yields none leads to Default.
    return valueInPeriod(AField, OdDaty2, DoDaty2, AField.AsInteger(), Default,
                         [&](const QString &text) { return codeShownAs(AField, text); });
}

Money HistoryReaders::GetCurrValueFromHist(const TField &AField, TDateTime DataOd, TDateTime DataDo) {
    return GetCurrValueFromHistDef(AField, DataOd, DataDo, AField.AsCurrency());
}

Money HistoryReaders::GetCurrValueFromHistDef(const TField &AField, TDateTime DataOd, TDateTime DataDo,
                                              Money Default) {
    return valueInPeriod(AField, DataOd, DataDo, AField.AsCurrency(), Default, recordedAmount);
}

QString HistoryReaders::GetStringValueFromHist(const TField &AField, TDateTime DataOd, TDateTime DataDo) {
    // Nothing is converted here, so an empty recorded text is returned as it is; only a missing
    // row leads to the present value.
    return textInPeriod(historyOf(AField), DataOd, DataDo).value_or(AField.AsString());
}

// --- Hints

QString HistoryReaders::GetHintFromHist(const TField &AField) {
    QStringList lines;
    // One arg() call takes all three texts, so a recorded value that contains "%1" is shown
    // unchanged.
    for (const EarlierValue &row : historyOf(AField))
        lines += u"%1 - %2 : %3"_s.arg(dayInHint(row.from), dayInHint(row.to), row.text.toString());
    return lines.join(u"\r\n"_s);
}

QString HistoryReaders::GetHintFromHistWithCaption(const TField &AField, const QString &ACaption) {
    const QString hint = GetHintFromHist(AField);
    return hint.isEmpty() ? ACaption : ACaption + u"\r\n"_s + hint;
}
