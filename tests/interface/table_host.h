#pragma once

#include "interface/host.h"

#include <QDate>

inline dadeve_date dateOf(int year, int month, int day) {
    return dadeve_date(QDate(1899, 12, 30).daysTo(QDate(year, month, day)));
}

// Values for keys and parameters.
inline dadeve_variant variant(int32_t number) { return {DADEVE_INT32, {}, {.int32 = number}}; }
inline dadeve_variant variant(const dadeve_char *text) { return {DADEVE_TEXT, {}, {.text = text}}; }
inline dadeve_variant variant(const dadeve_array &array) { return {DADEVE_ARRAY, {}, {.array = &array}}; }

inline QString textIn(int table, const dadeve_char *field) {
    return textOf(GetTableFieldAsString, table, field);
}

// A field's text in every row, joined by commas.
inline QString walk(int table, const dadeve_char *field) {
    QStringList texts;
    for (TableFirst(table); !TableEOF(table); TableNext(table))
        texts += textIn(table, field);
    return texts.join(u',');
}

// The call answered 0 and left that reason, in which "#" stands for the handle.
inline testing::AssertionResult refusedWith(double answer, QString reason, int handle = 0) {
    const QString left = lastError();
    if (answer == 0 && left == reason.replace(u'#', QString::number(handle)))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "answered " << answer << " and left: " << left.toStdString();
}

inline testing::AssertionResult succeeded(bool answer) {
    const QString left = lastError();
    if (answer && left.isEmpty())
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "answered " << answer << " and left: " << left.toStdString();
}

// Four banks stand in the common database, and their table is open.
class HostWithBanks : public HostAtWork {
protected:
    void SetUp() override {
        HostAtWork::SetUp();
        onCommon(QStringLiteral(
            "INSERT INTO BANK (Nazwa, Nr_banku, Swift, X_F7) VALUES ('Śląski', '1050', 'SL', 1), "
            "('Miejski', '1140', 'MI', 1), ('Rolny', '2030', 'RO', 1), "
            "('Miejski', '1160', 'M2', 1)"));
        banks = OpenTable(u"BANKI", false);
        ASSERT_TRUE(succeeded(banks));
    }

    int banks = 0;
};
