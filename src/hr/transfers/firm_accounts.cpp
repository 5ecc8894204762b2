/*
 * Reads the bank accounts of the chosen firm into memory when the object is made, and answers
 * look-ups from that copy. Changes made in the database later are seen only by a new object. The
 * look-ups by X_I, name and default flag go through one search, which returns a copy of the first
 * match; orderingFrom runs the same search up to three times, from the loosest comparison to exact
 * spellings.
 */
#include "hr/transfers/firm_accounts.h"

#include "foundation/my_lib_text.h"
#include "hr/transfers/account_parts.h"
#include "main/firms/current_firm.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

#include <algorithm>

using namespace Qt::StringLiterals;

FirmAccounts::FirmAccounts() {
    // The order matters: where several accounts meet a condition, the one with the lowest X_I is
    // returned.
    const auto rows =
        selectRows(commonDatabase,
                   u"SELECT [X_I],[Nazwa],[Konto],[X_IBank],[Domyslny],[NPP],[X_ZbiorczeWyplaty],"
                   u"[X_ZbiorczeWyplatyPowyzej] FROM BANKACC WHERE [X_IFirma]=:Firm ORDER BY [X_I]"_s,
                   {{u"Firm"_s, chosenFirm()}});
    for (const TDataSet &row : rows) {
        accounts.push_back({.ide = row[u"X_I"].AsInteger(),
                            .name = row[u"Nazwa"].AsString(),
                            .number = row[u"Konto"].AsString(),
                            .bank = row[u"X_IBank"].AsInteger(),
                            .isDefault = row[u"Domyslny"].AsBoolean(),
                            .paysEachApart = row[u"NPP"].AsBoolean(),
                            .paysSalariesByBank = row[u"X_ZbiorczeWyplaty"].AsBoolean(),
                            .moreSalariesThan = row[u"X_ZbiorczeWyplatyPowyzej"].AsInteger()});
    }
}

template <typename Condition>
FirmAccount FirmAccounts::first(Condition meets) const {
    // A miss is an account whose ide is 0, and that is what callers have to test.
    const auto found = std::ranges::find_if(accounts, meets);
    return found == accounts.end() ? FirmAccount() : *found;
}

FirmAccount FirmAccounts::withIde(int ide) const {
    return first([&](const FirmAccount &account) { return account.ide == ide; });
}

FirmAccount FirmAccounts::named(const QString &name) const {
    return first([&](const FirmAccount &account) { return account.name == name; });
}

FirmAccount FirmAccounts::defaultOne() const {
    return first([](const FirmAccount &account) { return account.isDefault; });
}

FirmAccount FirmAccounts::orderingFrom(const QString &checkDigits, const QString &number) const {
    // Both sides are reduced to digits, so "94" with "10901522 0000..." equals "94 1090 1522
    // 0000...".
    const QString digits = OnlyDigits(checkDigits + number);
    if (const FirmAccount same =
            first([&](const FirmAccount &account) { return OnlyDigits(account.number) == digits; });
        same.ide != 0)
        return same;
    // A library may have the number with check digits that the transfer lacks, or the other way round.
    const WrittenForms forms = writtenForms(number);
    // These are compared as text, with check digits first. An unknown form leaves both strings
    // empty, and without the test for that they would match an account that has no number.
    for (const QString &written : {forms.withCheckDigits, forms.plain})
        if (const FirmAccount same = first(
                [&](const FirmAccount &account) { return !written.isEmpty() && account.number == written; });
            same.ide != 0)
            return same;
    return {};
}
