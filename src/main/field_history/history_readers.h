#pragma once

#include "main/main_components.h"

#include <memory>
#include <optional>

// The value that a field had in a period. A table writes only the earlier values into FIELDHIST, so a period
// after the last of them has none there; one that reaches over a change has the earlier value.
//
// AField belongs to a table that stands on the record. An end of 0 is open. A recorded text that is no value
// of the kind counts as no row.
class HistoryReaders : public virtual MainComponents {
public:
    HistoryReaders();

    // Each question is a query, unless somebody holds what this gives: then the first one about a record
    // reads the history of all its fields. Meanwhile only this program's own changes are seen, so hold it for
    // one position of a pay list, not for longer.
    [[nodiscard]] std::shared_ptr<void> keepHistories();

    // Without a row in the period: the field's own value.
    bool GetBooleanValueFromHist(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2);
    int GetIntValueFromHist(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2);
    int GetSmallIntValueFromHist(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2);
    Money GetCurrValueFromHist(const TField &AField, TDateTime DataOd, TDateTime DataDo);
    QString GetStringValueFromHist(const TField &AField, TDateTime DataOd, TDateTime DataDo);

    // Without a row in the period: Default. Without any history: the field's own value.
    bool GetBooleanValueFromHistDef(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2, bool Default);
    int GetIntValueFromHistDef(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2, int Default);
    int GetSmallIntValueFromHistDef(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2, int Default);
    Money GetCurrValueFromHistDef(const TField &AField, TDateTime DataOd, TDateTime DataDo, Money Default);

    // Never the field's own value.
    bool GetBooleanValueFromHistOnly(const TField &AField, TDateTime OdDaty2, TDateTime DoDaty2,
                                     bool Default);

    bool HistIsEmpty(const QString &TableName, const QString &FieldName, int IRec);
    bool HasFieldHistoryValues(const RADOTable &Table, const QString &FieldName); // of its current row
    // Of the rows that meet the period the one that begins last. Without one, Value stays.
    bool CommonPeriodsFromHistVal(const QString &TableName, const QString &FieldName, int IRec,
                                  TDateTime OdDaty2, TDateTime DoDaty2, QString &Value);
    // Some row that meets the period has that value (Mode 0), or another one (Mode 2).
    bool CommonPeriodsFromHist(const QString &TableName, const QString &FieldName, const QString &Value,
                               int IRec, TDateTime OdDaty2, TDateTime DoDaty2, int Mode);

    // A line for each earlier value.
    QString GetHintFromHist(const TField &AField);
    QString GetHintFromHistWithCaption(const TField &AField, const QString &ACaption);

    void ClearHistory(const QString &TableName, int IRec);
    void ClearHistoryField(const QString &TableName, const QString &FieldName); // in all records

private:
    struct EarlierValue {
        int ide;
        TDateTime from, to;
        Variant text;
    };
    using History = std::vector<EarlierValue>; // by beginning, then as they were written
    struct Kept;
    std::weak_ptr<Kept> kept;

    static EarlierValue earlierValueIn(const TDataSet &row);
    History keptHistoryOf(Kept &all, const QString &TableName, const QString &FieldName, int IRec);
    History historyOf(const QString &TableName, const QString &FieldName, int IRec);
    History historyOf(const TField &field);
    static std::optional<QString> textInPeriod(const History &history, TDateTime from, TDateTime to);
    template <typename Value, typename Reading>
    Value valueInPeriod(const TField &field, TDateTime from, TDateTime to, Value withoutHistory,
                        Value withoutRow, Reading read);

    void FieldHistTBeforeOpen();
};
