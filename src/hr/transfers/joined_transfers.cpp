/*
 * Shortens lists of transfers by adding up the amounts of those that have a key in common. Both
 * passes go through their input in order: the first transfer of a group is copied to the result
 * and keeps its place there, and later ones only change that copy. Joined holds the result
 * together with an index from key to position. Transfers that must stay apart are added without a
 * key, so nothing can find and join them.
 */
#include "hr/transfers/joined_transfers.h"

#include "hr/tables/transfer_codes.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

// What has become one transfer, by what its parts have in common.
class Joined {
public:
    std::vector<ListedTransfer> list;

    // The pointer holds only until the next add, which may move the whole vector. That is why
    // places keeps positions and not pointers.
    ListedTransfer *find(const QStringList &common) {
        const auto found = places.constFind(common);
        return found == places.cend() ? nullptr : &list[*found];
    }
    ListedTransfer &add(const ListedTransfer &transfer) { return list.emplace_back(transfer); }
    ListedTransfer &add(const ListedTransfer &transfer, const QStringList &common) {
        // The size before adding is the position that the new transfer will get, so this has to
        // come first.
        places.insert(common, list.size());
        return add(transfer);
    }

private:
    QHash<QStringList, size_t> places;
};

// Money for different accounts, or of different currencies, never becomes one transfer.
QStringList payee(const ListedTransfer &transfer) {
    // The account stays last, as joinedByBank removes the last item to join by bank.
    return {QString::number(transfer.kind), transfer.currency, transfer.bankNumber, transfer.account};
}

void addTitle(ListedTransfer &joined, const QString &title) {
    if (title == joined.title1)
        return;
    joined.title2 = joined.title2.isEmpty() ? title : joined.title2 + u" i inne"_s;
}

// It names no single employee any more.
void payToBank(ListedTransfer &salary) {
    // Works on the copy in the result, so the caller's salary keeps its employee. The bank's
    // number, currency and amount stay, and joinedByBank writes the first recipient line
    // afterwards.
    salary.checkDigits.clear();
    salary.account.clear();
    salary.recipient2.clear();
    salary.title1 = u"Wynagrodzenie"_s;
    salary.title2.clear();
}

} // namespace

std::vector<ListedTransfer> joinedByRecipient(const std::vector<ListedTransfer> &transfers,
                                              bool salariesApart) {
    Joined joined;
    for (const ListedTransfer &transfer : transfers) {
        const bool salary = transfer.kind == TransferKind::salary;
        if (salary ? salariesApart : !transfer.isOfUsersKind || !transfer.goesToOtherAccount) {
            joined.add(transfer);
            continue;
        }
        // Titles of salaries may differ within a group, and addTitle gathers them. For users'
        // kinds the first line of the title is not compared, and that of the first transfer
        // remains.
        const QStringList common =
            payee(transfer) +
            (salary ? QStringList{transfer.recipient1, transfer.recipient2, transfer.classification}
                    : QStringList{transfer.title2});
        if (ListedTransfer *const same = joined.find(common)) {
            same->amount += transfer.amount;
            if (salary)
                addTitle(*same, transfer.title1);
        } else {
            joined.add(transfer, common);
        }
    }
    // A member of a local object is not moved by itself on return, so without std::move the list
    // would be copied.
    return std::move(joined.list);
}

std::vector<ListedTransfer> joinedByBank(std::vector<ListedTransfer> &transfers, SalariesByBank salaries) {
    // Counted in a pass of its own, since the first salary of a bank already needs the final
    // number.
    QHash<QString, int> salariesOfBank;
    for (const ListedTransfer &transfer : transfers)
        salariesOfBank[transfer.bankNumber] += transfer.kind == TransferKind::salary;

    Joined joined;
    for (ListedTransfer &transfer : transfers) {
        // The limit itself is still allowed: with most = 5, five salaries stay apart and six
        // become one transfer.
        const bool byBank = salaries.apply && transfer.kind == TransferKind::salary &&
                            salariesOfBank[transfer.bankNumber] > salaries.most;
        if (!byBank && !(transfer.isOfUsersKind && transfer.kindIsJoined)) {
            joined.add(transfer);
            continue;
        }
        // Without the account, salaries to one bank in one currency share a key. The kind remains
        // in it, so they never mix with other transfers.
        QStringList common = payee(transfer);
        if (byBank)
            common.removeLast();
        ListedTransfer *same = joined.find(common);
        if (same) {
            same->amount += transfer.amount;
        } else {
            // The copy is made before the marks below are set, so they appear on the caller's
            // transfer and not on this new entry. The count in the text is rewritten with each
            // addition: three salaries end as "(3)".
            same = &joined.add(transfer, common);
            if (byBank)
                payToBank(*same);
        }
        (byBank ? same->recipient1 : same->title2) = u"Pracownicy wg listy (%1)"_s.arg(++same->standsFor);
        (byBank ? transfer.onControlList : transfer.onInformationList) = true;
    }
    return std::move(joined.list);
}
