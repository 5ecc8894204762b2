/*
 * Checks functions that work on plain values: cutting and writing account numbers, judging orders,
 * and joining lists of transfers. The order checks give lists of messages, where an empty list
 * means that nothing was found. joinedByRecipient merges what goes to one recipient, and
 * joinedByBank merges further into one transfer for a bank. The latter also marks the rows it was
 * given, so its tests look at the input again after the call.
 */
#include "hr/tables/transfer_codes.h"
#include "hr/transfers/account_parts.h"
#include "hr/transfers/joined_transfers.h"
#include "hr/transfers/official_accounts.h"
#include "hr/transfers/order_checks.h"
#include "support/print_qstring.h"
#include "support/zloty.h"

#include <gmock/gmock.h>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

TEST(TransferAccounts, ANumberIsCutIntoPartsByItsWrittenForm) {
    // The separators decide what is the bank. It stands before a dash but after a slash, so
    // 1234567/0800 gives bank 0800. Two leading digits are check digits, and withBank is the text
    // without them, with the bank's groups drawn together. In the foreign number DE89 is skipped
    // to find the bank, but number keeps the whole text. A short number alone counts as a bank,
    // and an empty text gives empty parts.
    const struct {
        QString account, checkDigits, bank, number, withBank;
    } cases[] = {
        {u"1090 1522 0000 0000 5225 5177"_s,
         {},
         u"10901522"_s,
         u"0000 0000 5225 5177"_s,
         u"10901522 0000 0000 5225 5177"_s},
        {u"94 1090 1522 0000 0000 5225 5177"_s, u"94"_s, u"10901522"_s, u"0000 0000 5225 5177"_s,
         u"10901522 0000 0000 5225 5177"_s},
        {u"10901522-1699986-128"_s, {}, u"10901522"_s, u"1699986-128"_s, u"10901522-1699986-128"_s},
        {u"1234567/0800"_s, {}, u"0800"_s, u"1234567"_s, u"1234567/0800"_s},
        {u"94 10901522 00000000 52255177"_s, u"94"_s, u"10901522"_s, u"00000000 52255177"_s,
         u"10901522 00000000 52255177"_s},
        {u"10901522 0000 0000 5225 5177"_s,
         {},
         u"10901522"_s,
         u"0000 0000 5225 5177"_s,
         u"10901522 0000 0000 5225 5177"_s},
        {u"94109015220000000052255177"_s, u"94"_s, u"10901522"_s, u"0000000052255177"_s,
         u"109015220000000052255177"_s},
        {u"DE89 3704 0044 0532"_s, {}, u"37040044"_s, u"DE89 3704 0044 0532"_s, u"DE89 3704 0044 0532"_s},
        {u"12345"_s, {}, u"12345"_s, {}, u"12345"_s},
        {},
    };
    for (const auto &[account, checkDigits, bank, number, withBank] : cases) {
        const AccountParts parts = accountParts(account);
        EXPECT_EQ(parts.checkDigits, checkDigits) << account.toStdString();
        EXPECT_EQ(parts.bankNumber, bank) << account.toStdString();
        EXPECT_EQ(parts.number, number) << account.toStdString();
        EXPECT_EQ(parts.withBank, withBank) << account.toStdString();
    }
}

TEST(TransferAccounts, PartsBecomeAWrittenNumberAgain) {
    // The check digits are 98 less the remainder by 97 of the account followed by 2521, for PL,
    // and 00. Here the remainder is 4, which gives 94, so the same account with 95 is refused with
    // an empty text.
    EXPECT_EQ(accountInGroups(u"94109015220000000052255177"_s), u"94 1090 1522 0000 0000 5225 5177"_s);
    EXPECT_EQ(accountInGroups(u"95109015220000000052255177"_s), QString());
    EXPECT_EQ(accountInGroups(fundAccount(u"US"_s)), u"83 1010 1023 0000 2613 9510 0000"_s);

    // The kind depends on how the digits are written and not just on which they are. Bank and
    // groups of four give an account whose check digits can be added. The dashed form counts as
    // unchecked but gets its 94 all the same, and the bare run of 24 digits at the end is invalid.
    const WrittenForms now = writtenForms(u"10901522 0000 0000 5225 5177"_s);
    EXPECT_EQ(now.kind, accountWithoutCheckDigits);
    EXPECT_EQ(now.plain, u"1090 1522 0000 0000 5225 5177"_s);
    EXPECT_EQ(now.withCheckDigits, u"94 1090 1522 0000 0000 5225 5177"_s);
    const WrittenForms old = writtenForms(u"10901522-0000000052255177"_s);
    EXPECT_EQ(old.kind, uncheckedAccount);
    EXPECT_EQ(old.withCheckDigits, u"94-10901522-0000000052255177"_s);
    EXPECT_EQ(writtenForms(u"109015220000000052255177"_s).kind, invalidAccount);
}

TEST(TransferOrders, TellWhatIsWrongAndWhatIsMissing) {
    // A complete order to start from. The steps below change it one after another and don't undo
    // the changes, so each check sees the earlier ones too.
    TransferOrder order{.amount = zl(10),
                        .recipient = u"Gaz"_s,
                        .recipientCheckDigits = u"94"_s,
                        .recipientBank = u"10901522"_s,
                        .recipientAccount = u"0000 0000 5225 5177"_s,
                        .orderingParty = u"Żuraw"_s,
                        .title = u"Faktura"_s};
    EXPECT_TRUE(faultsOfForm(order, false).isEmpty());
    EXPECT_TRUE(missingParts(order).isEmpty());
    EXPECT_TRUE(wrongCheckDigits(order).isEmpty());
    order.recipientCheckDigits = u"49"_s;
    EXPECT_THAT(wrongCheckDigits(order),
                ElementsAre(u"Nieprawidłowa liczba kontrolna dla rachunku odbiorcy"_s));

    order.isOrdinaryPayment = false; // so its ordering account counts
    // The wrong 49 is still in the order but isn't listed here, since only wrongCheckDigits
    // reports it.
    EXPECT_THAT(faultsOfForm(order, false), ElementsAre(u"Nieokreślony numer rachunku zleceniodawcy"_s,
                                                        u"Nieprawidłowy nr banku zleceniodawcy"_s));
    // The faults are a bank without an account, a bank part that lacks a digit, and a slash, after
    // which the bank would be just "1". With true as the second argument none of the four is
    // reported.
    for (const auto &[account, faults] :
         {std::pair(u"10901522"_s, 1), {u"1090 522-1"_s, 1}, {u"10901522/1"_s, 1}, {u"10901522 1"_s, 0}}) {
        order.orderingAccount = account;
        EXPECT_EQ(faultsOfForm(order, false).size(), faults) << account.toStdString();
        EXPECT_EQ(faultsOfForm(order, true).size(), 0) << account.toStdString();
    }
    // For this order the recipient and the title are not asked for, but the payer's NIP is.
    EXPECT_THAT(missingParts({.kind = OrderKind::zus, .toZus = true}),
                ElementsAre(u"Nieokreślona nazwa zleceniodawcy"_s, u"Nieokreślona kwota"_s,
                            u"Nieokreślony NIP płatnika"_s));
}

TEST(TransferOrders, ATaxFormGoesToItsAccount) {
    // Everything but the form and the account is filled in below, so missingParts is empty exactly
    // when these two agree. A form that names no known tax, such as DJ, fits only rrachINNE, and
    // PIT/VAT does not fit the PIT account although it begins with PIT.
    const struct {
        QString form;
        rrachOps account;
        bool fits;
    } cases[] = {
        {u"vat-7"_s, rrachCIT, false}, {u"VAT-7"_s, rrachVAT, true},   {u"AKC-2"_s, rrachVAT, true},
        {u"PIT-4"_s, rrachPIT, true},  {u"DJ"_s, rrachINNE, true},     {u"DJ"_s, rrachPIT, false},
        {u"CIT-2"_s, rrachCIT, true},  {u"PIT-4"_s, rrachINNE, false}, {u"PIT/VAT"_s, rrachPIT, false}};
    for (const auto &[form, account, fits] : cases)
        EXPECT_EQ(missingParts({.kind = OrderKind::tax,
                                .amount = zl(1),
                                .recipient = u"US"_s,
                                .recipientBank = u"10101010"_s,
                                .recipientAccount = u"1"_s,
                                .orderingParty = u"Żuraw"_s,
                                .title = form,
                                .taxAccount = account,
                                .taxNumber = u"1"_s,
                                .taxPeriod = u"02"_s,
                                .hasTaxYear = true})
                      .isEmpty(),
                  fits)
            << form.toStdString();
}

namespace {

// The employee's name serves as the account too, so two salaries of one name agree in both, and
// the bank is the same for everybody.
ListedTransfer salary(int number, const QString &employee, double amount, const QString &title = u"Płaca"_s) {
    return {.transfer = number,
            .kind = TransferKind::salary,
            .amount = zl(amount),
            .bankNumber = u"10901522"_s,
            .account = employee,
            .recipient1 = employee,
            .title1 = title};
}

// "recipient amount second-title", a word for each.
QStringList texts(const std::vector<ListedTransfer> &transfers) {
    QStringList rows;
    // Most rows have no second title, and trimmed takes away the space that would be left at their
    // end.
    for (const ListedTransfer &row : transfers)
        rows += u"%1 %2 %3"_s.arg(row.recipient1, row.amount.toText(), row.title2).trimmed();
    return rows;
}

} // namespace

TEST(TransferLists, JoinSalariesOfOneRecipient) {
    std::vector<ListedTransfer> salaries = {salary(1, u"Anna"_s, 3000),
                                            salary(2, u"Anna"_s, 500, u"Premia"_s),
                                            salary(3, u"Anna"_s, 20, u"Dodatek"_s), salary(4, u"Ewa"_s, 100)};
    salaries.push_back(salaries.front()); // for another task
    salaries.back().classification = u"75023/4010/1"_s;
    ListedTransfer advance = salaries.front(); // not a salary
    advance.kind = TransferKind::byHand;
    salaries.insert(salaries.begin(), advance);
    // Only the three plain salaries of Anna are merged: 3000 + 500 + 20 = 3520. The second title
    // names the first one merged in and covers the rest with "i inne". The advance and the salary
    // with another classification stay apart, each in its old place.
    EXPECT_THAT(texts(joinedByRecipient(salaries, false)),
                ElementsAre(u"Anna 3000"_s, u"Anna 3520 Premia i inne"_s, u"Ewa 100"_s, u"Anna 3000"_s));
    // With true nothing is joined, and the six rows stay: the advance, Anna's three, Ewa's and the
    // classified one.
    EXPECT_EQ(joinedByRecipient(salaries, true).size(), 6u);
}

TEST(TransferLists, ABankWithManySalariesGetsOneTransfer) {
    std::vector<ListedTransfer> salaries = {salary(1, u"Anna"_s, 1), salary(2, u"Ewa"_s, 2),
                                            salary(3, u"Jan"_s, 4)};
    // Three salaries don't exceed a limit of three, so they stay separate. With a limit of two
    // they become one.
    EXPECT_EQ(joinedByBank(salaries, {.apply = true, .most = 3}).size(), 3u);
    EXPECT_EQ(joinedByBank(salaries, {.apply = false, .most = 2}).size(), 3u);
    // Nothing was joined so far, so no row may be marked yet.
    EXPECT_FALSE(salaries.back().onControlList);

    const std::vector<ListedTransfer> joined = joinedByBank(salaries, {.apply = true, .most = 2});
    // The sum is 1 + 2 + 4 = 7, and the number in brackets counts the transfers merged.
    EXPECT_THAT(texts(joined), ElementsAre(u"Pracownicy wg listy (3) 7"_s));
    // Adding the two texts checks at once that the title is set and that the joint transfer has no
    // account of its own.
    EXPECT_EQ(joined.front().title1 + joined.front().account, u"Wynagrodzenie"_s);
    EXPECT_FALSE(joined.front().onControlList);
    // The marks are set on the rows passed in and not on the joint one, so the caller can still
    // list who gets what.
    EXPECT_TRUE(salaries.front().onControlList && salaries.back().onControlList);
}

TEST(TransferLists, UsersKindsAreJoinedAsTheirSettingsSay) {
    ListedTransfer union_ = {.kind = 51,
                             .isOfUsersKind = true,
                             .goesToOtherAccount = true,
                             .amount = zl(5),
                             .recipient1 = u"Związek"_s,
                             .title2 = u"Składki"_s};
    std::vector<ListedTransfer> dues(4, union_);
    dues.back().title2 = u"Kasa"_s;
    // Joining by recipient also looks at the second title: three times 5 goes under "Składki", and
    // the one for "Kasa" stays alone.
    EXPECT_THAT(texts(joinedByRecipient(dues, false)),
                ElementsAre(u"Związek 15 Składki"_s, u"Związek 5 Kasa"_s));
    // Without goesToOtherAccount a user's kind isn't joined by recipient, even where the rows are
    // equal.
    for (ListedTransfer &each : dues)
        each.goesToOtherAccount = false;
    EXPECT_EQ(joinedByRecipient(dues, false).size(), 4u);

    for (ListedTransfer &each : dues)
        each.kindIsJoined = true;
    // For users' kinds kindIsJoined decides, as the settings passed are the defaults. The
    // different titles no longer matter, and the rows are marked for the information list instead
    // of the control list.
    EXPECT_THAT(texts(joinedByBank(dues, {})), ElementsAre(u"Związek 20 Pracownicy wg listy (4)"_s));
    EXPECT_TRUE(dues.back().onInformationList);
}

TEST(TransferLists, MoneyForAnotherAccountOrInAnotherCurrencyStaysApart) {
    // Both settings that allow joining are on, so nothing but the account of the second row and
    // the currency of the third can keep the three apart.
    std::vector<ListedTransfer> transfers(3, {.kind = 51,
                                              .isOfUsersKind = true,
                                              .kindIsJoined = true,
                                              .goesToOtherAccount = true,
                                              .amount = zl(5),
                                              .currency = u"PLN"_s,
                                              .account = u"1"_s});
    transfers[1].account = u"2"_s;
    transfers[2].currency = u"EUR"_s;
    EXPECT_EQ(joinedByRecipient(transfers, false).size(), 3u);
    EXPECT_EQ(joinedByBank(transfers, {}).size(), 3u);
}
