// How exchange rates come from the central bank into the library of currencies.

#include "foundation/dates/working_days.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "hr/tables/hr_codes.h"
#include "hr/trips/exchange_rates.h"
#include "hr/trips/rate_tables.h"
#include "main/data.h"
#include "main/downloads.h"
#include "platform/system/finally.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"
#include "platform/system/system_path.h"
#include "tables/rows_by_sql.h"
#include "tables/transaction.h"

#include <QFile>
#include <QScopedValueRollback>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// The folder of the bank's tables, or a site's own server. People write either with or without a last slash.
QString addressOfBank() {
    QString address =
        DM->ReadProgramIniString(u"NBP"_s, u"Adres"_s, u"https://static.nbp.pl/dane/kursy/xml"_s).trimmed();
    while (address.endsWith(u'/'))
        address.chop(1);
    return address;
}
// Such a server may still have them where the bank had them until 2023.
bool hasFormerPaths() { return !addressOfBank().endsWith(u"/xml"); }
QString formerIndexPage() { return addressOfBank() + u"/Kursy/KursyA.html"_s; }

QString addressOfTable(const QString &name) {
    return addressOfBank() + (hasFormerPaths() ? u"/Kursy/xml/"_s : u"/"_s) + name + u".xml"_s;
}

QString temporaryFile(const QString &name) { return MainVar::mainTempDirectory + u'\\' + name; }

// And leaves nothing of it.
std::optional<QString> readAndDelete(const QString &fileName) {
    QFile file(systemPath(fileName));
    if (!file.open(QFile::ReadOnly))
        return std::nullopt;
    const QString text = QString::fromLatin1(file.readAll()); // what counts in these files is plain ASCII
    file.remove();
    return text;
}

QStringList tablesOf(TDateTime day, const QString &index) {
    return hasFormerPaths() ? possibleTableNames(day) : listedTableNames(index, day);
}

// A transaction needs what the bank may have.
struct TablesAreMissing { // no Exception: the interpreter reports those, and goes on
    std::vector<TDateTime> days;
};

} // namespace

void ExchangeRates::askBankOutside(const std::function<void()> &transaction) {
    if (rado::inTransactionOfBoth()) // it can't be taken back alone
        return transaction();
    for (;;) {
        try {
            const QScopedValueRollback waiting(bankHasToWait, true);
            return transaction();
        } catch (const TablesAreMissing &missing) {
            for (const TDateTime day : missing.days) {
                OdczytArchiwalnyNBP(day, day, true);
                askedOutside.insert(day);
            }
        }
    }
}

// Whoever asks loudly wants to know how things are now.
bool ExchangeRates::download(const QString &address, const QString &file, bool silent) {
    if (silent && !known->silence.hasExpired())
        return false;
    constexpr auto pause = std::chrono::minutes(5);
    const Download result = downloadPage(address, file, silent);
    known->silence = result == Download::unanswered ? QDeadlineTimer(pause) : QDeadlineTimer();
    return result == Download::saved;
}

std::optional<QString> ExchangeRates::pageOfBank(const QString &address, bool silent) {
    const QString file = temporaryFile(u"archNBP"_s);
    return download(address, file, silent) ? readAndDelete(file) : std::nullopt;
}

// What the bank says of its tables of a year; none when it can't be reached. In January the last year's list
// may still be the current one.
std::optional<QString> ExchangeRates::indexOfTables(int year, bool silent) {
    if (hasFormerPaths())
        return pageOfBank(formerIndexPage(), silent);
    if (year != decodeDate(today()).year)
        if (auto list = pageOfBank(addressOfBank() + u"/dir%1.txt"_s.arg(year), true))
            return list;
    return pageOfBank(addressOfBank() + u"/dir.txt"_s, silent);
}

bool ExchangeRates::OdczytNBP(bool Silent) {
    known->silence = {};
    if (selectValue(u"SELECT COUNT(*) FROM WALUTY"_s).toInt() == 0) {
        if (!Silent)
            WarningMsg(u"Brak walut w bibliotece!"_s);
        return false;
    }
    QString name = u"LastA"_s;
    if (hasFormerPaths()) {
        const auto page = pageOfBank(formerIndexPage(), Silent);
        if (!page)
            return false;
        name = nameOfCurrentTable(*page);
        if (name.isEmpty() && !Silent)
            throw Exception(u"Brak tekstu href=xml/ na stronie: "_s + formerIndexPage());
    }
    const QString table = temporaryFile(u"tabNBPKursy"_s);
    return !name.isEmpty() && download(addressOfTable(name), table, Silent) && OdczytajNBPzPliku(table);
}

int ExchangeRates::OdczytArchiwalnyNBP(TDateTime BDate, TDateTime EDate, bool Silent) {
    if (decodeDate(BDate).year != decodeDate(EDate).year) {
        if (!Silent)
            ErrorMsg(u"Daty okresu muszą być z tego samego roku!"_s);
        return 0;
    }
    if (!Silent)
        known->silence = {};
    const auto isKnownToLack = [&](TDateTime day) {
        return !known->silence.hasExpired() || known->withoutTable.contains(day) ||
               (bankHasToWait && askedOutside.contains(day));
    };
    std::vector<TDateTime> days;
    for (TDateTime day = dateOf(BDate); day <= std::min(dateOf(EDate), today()); ++day)
        if (WhatDay(day) == workingDay && !(Silent && isKnownToLack(day)))
            days.push_back(day);
    if (days.empty())
        return 0;
    if (bankHasToWait)
        throw TablesAreMissing{days};

    constexpr int longestWithoutProgress = 2;
    const int period = int(dateOf(EDate) - dateOf(BDate)) + 1;
    const bool showsProgress = !Silent && period > longestWithoutProgress;
    if (showsProgress)
        WalpozT->BeginStripe(0, int(days.size()) + 1, false, prgBreakEnable, u"Nawiązywanie połączenia"_s,
                             u"Odczytywanie tabel kursowych"_s);
    const Finally stripe([&] {
        if (showsProgress)
            WalpozT->EndStripe();
    });
    const auto index = indexOfTables(decodeDate(BDate).year, Silent); // without it each day would wait
    int tablesRead = 0;
    for (const TDateTime day : days) {
        const QString progress = u"Odczyt tabeli z dnia: "_s + formatDateTime(u"dd-mm-yyyy", day);
        if (showsProgress && WalpozT->GoStripe(progress))
            break;
        if (index && readTable(tablesOf(day, *index)))
            ++tablesRead;
        else
            known->withoutTable.insert(day);
    }
    return tablesRead;
}

// The first of them that the bank has.
bool ExchangeRates::readTable(const QStringList &names) {
    const QString file = temporaryFile(u"archNBP"_s);
    return std::ranges::any_of(
               names, [&](const QString &name) { return download(addressOfTable(name), file, true); }) &&
           OdczytajNBPzPliku(file);
}

bool ExchangeRates::OdczytajNBPzPliku(const QString &tmpfile) {
    const PublishedRates table = readRateTable(readAndDelete(tmpfile).value_or(QString()));
    if (table.day == 0)
        return false;
    storeRates(table);
    return true;
}

// A rate that somebody has corrected by hand stays, unless the user wants the bank's.
void ExchangeRates::storeRates(const PublishedRates &table) {
    struct Stored {
        int currency = 0, key = 0;
        double rate = 0;
    };
    std::map<int, Stored> library; // of two rows for one currency the first
    for (const TDataSet &row :
         selectRows(u"SELECT W.[NAZWA_NUM], W.[X_I] AS Currency, R.[X_I] AS Rate, R.[KURS] FROM WALUTY W "
                    u"LEFT JOIN WALPOZ R ON R.[X_I_WALUTY]=W.[X_I] AND R.[DATA]=:Day "
                    u"WHERE W.[NAZWA_NUM] IS NOT NULL ORDER BY W.[X_I], R.[X_I] DESC"_s,
                    {{u"Day"_s, Variant::dateTime(table.day)}}))
        library.try_emplace(row[u"NAZWA_NUM"].AsInteger(),
                            Stored{.currency = row.FieldByName(u"Currency").AsInteger(),
                                   .key = row.FieldByName(u"Rate").AsInteger(),
                                   .rate = row[u"KURS"].AsFloat()});
    allOrNothing([&] {
        for (const PublishedRate &published : table.rates) {
            const auto known = library.find(published.currency);
            if (known == library.end())
                continue;
            Stored &stored = known->second;
            if (stored.key == 0) {
                insertRow(*WalpozT, {{u"X_I_WALUTY"_s, stored.currency},
                                     {u"DATA"_s, Variant::dateTime(table.day)},
                                     {u"KURS"_s, published.rate},
                                     {u"TABELA"_s, table.number}});
                library.erase(known);
                continue;
            }
            constexpr double lastDecimal = 0.0001;
            if (std::abs(stored.rate - published.rate) < lastDecimal / 2)
                continue;
            const QString question =
                u"Dla waluty %1 na dzień %2 jest już wpisany kurs: %3. Natomiast kurs w tabeli NBP wynosi %4. Czy wpisać kurs z tabeli NBP?"_s
                    .arg(tables::currencyCode(published.currency), formatDateTime(u"yyyy-mm-dd", table.day),
                         floatToStr(stored.rate), published.text);
            if (Confirm(question, buttonsYesNo | defaultNo) == answerYes)
                updateRow(*WalpozT, stored.key, {{u"KURS"_s, published.rate}});
        }
    });
    if (!WalpozT->Editing())
        showChanges(*WalpozT);
}
