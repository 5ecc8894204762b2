/*
 * Reads the bank's rate tables and works out the names of their files. readRateTable cuts the XML
 * into one piece for each currency and takes the tagged texts from it. The name comes from a
 * yearly list, from the page of the current table, or from counting working days when it has to be
 * guessed.
 */
#include "hr/trips/rate_tables.h"

#include "foundation/dates/working_days.h"
#include "foundation/rounding.h"
#include "hr/tables/hr_codes.h"
#include "platform/system/format_date.h"
#include "platform/system/format_number.h"

#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Finds only a tag without attributes, and gives an empty view when it is missing or not closed.
// The result points into file, which has to outlive it.
QStringView textIn(QStringView file, const QString &tag) {
    const QString opening = u'<' + tag + u'>';
    const qsizetype start = file.indexOf(opening);
    const qsizetype end = start < 0 ? -1 : file.indexOf(u"</"_s + tag + u'>', start);
    return end < 0 ? QStringView()
                   : file.sliced(start + opening.size(), end - start - opening.size()).trimmed();
}

// Of codes that the list has twice the first place counts.
int placeOfCurrency(QStringView code) {
    const auto &codes = tables::currencyCodes;
    const auto place = std::ranges::find(codes, code, &tables::Code::text);
    return place == codes.end() ? -1 : int(place - codes.begin());
}

} // namespace

PublishedRates readRateTable(const QString &file) {
    const QDate day = QDate::fromString(textIn(file, u"data_publikacji"_s), Qt::ISODate);
    if (!day.isValid())
        return {};
    PublishedRates table = {.number = textIn(file, u"numer_tabeli"_s).toString(), .day = fromQDate(day)};
    const QString nextCurrency = u"<kod_waluty>"_s;
    // An entry reaches from one currency code to the next, the last one to the end of the file.
    // Looking for tags only inside it keeps a currency without a rate from taking that of its
    // neighbour.
    for (qsizetype at = file.indexOf(nextCurrency), next; at >= 0; at = next) {
        next = file.indexOf(nextCurrency, at + 1);
        const QStringView entry = QStringView(file).sliced(at, (next < 0 ? file.size() : next) - at);
        const int currency = placeOfCurrency(textIn(entry, u"kod_waluty"_s));
        const QStringView text = textIn(entry, u"kurs_sredni"_s);
        // An unreadable rate becomes 0 and is dropped below, and so is one like 0.00004, which
        // rounds to 0.
        const double rate = MyRound(readFloat(text, RegionalFormats()).value_or(0), -4);
        if (currency >= 0 && rate > 0)
            table.rates.push_back({.currency = currency, .text = text.toString(), .rate = rate});
    }
    return table;
}

QStringList listedTableNames(const QString &list, TDateTime day) {
    // For 5 March 2024 this finds a name like a046z240305; the three digits are the table's
    // number. Only the first match is taken.
    const QRegularExpression name(u"a\\d{3}z"_s + formatDateTime(u"yymmdd", day));
    const QString found = name.match(list).captured();
    return found.isEmpty() ? QStringList() : QStringList{found};
}

QString nameOfCurrentTable(const QString &indexPage) {
    constexpr qsizetype longestLink = 60;
    const QString link = u"href=\"/"_s, folder = u"xml/"_s, end = u".xml\""_s;
    for (const QStringView line : QStringView(indexPage).split(u'\n')) {
        const qsizetype from = line.indexOf(link), to = line.indexOf(end), name = line.indexOf(folder);
        // All three marks must stand in one line and in this order, else the slice would get a
        // negative length. From xml/a046z240305.xml comes a046z240305.
        if (from >= 0 && name >= 0 && to > from && to - from < longestLink && to >= name + folder.size())
            return line.sliced(name + folder.size(), to - name - folder.size()).toString();
    }
    return {};
}

QStringList possibleTableNames(TDateTime day) {
    int number = 0;
    // Counting starts on 2 January, as New Year's Day is a holiday, and includes the day itself.
    for (TDateTime counted = encodeDate(decodeDate(day).year, 1, 2); counted <= day; ++counted)
        number += WhatDay(counted) == workingDay;
    QStringList names;
    // For 4 January 2024, with three working days counted, the names carry 003, 002, 001, 004 and
    // 005; number 0 is left out.
    for (const int difference : {0, -1, -2, -3, 1, 2})
        if (number + difference > 0)
            names += u'a' + QString::number(number + difference).rightJustified(3, u'0') + u'z' +
                     formatDateTime(u"yymmdd", day);
    return names;
}
