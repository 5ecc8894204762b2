#include "hr/transfers/official_accounts.h"

#include "foundation/law.h"

#include <algorithm>

namespace {

struct Fund {
    QStringView code, name, account;
};

constexpr Fund funds[] = {
    {u"US", u"Ubezpieczenie społeczne", u"83101010230000261395100000"},
    {u"UZ", u"Ubezpieczenie zdrowotne", u"78101010230000261395200000"},
    {u"FP", u"FP i FGŚP", u"73101010230000261395300000"},
    {u"FE", u"FEP", u"68101010230000261395400000"},
    {u"51", u"51", u"10101023-26-139-51"},
    {u"52", u"52", u"10101023-26-139-52"},
    {u"53", u"53", u"10101023-26-139-53"},
};

// The column of the fund whose other column holds the text; `otherwise` when there is none.
QString translated(const QString &text, QStringView Fund::*from, QStringView Fund::*to,
                   const QString &otherwise) {
    const Fund *found = std::ranges::find(funds, QStringView(text), from);
    return found == std::end(funds) ? otherwise : (found->*to).toString();
}

bool hasNewCodes(TDateTime day) { return day >= newFundCodesFrom; }

} // namespace

bool hasOwnZusAccount(TDateTime day) { return day >= ownZusAccountFrom; }

bool hasOwnTaxAccount(TDateTime day) { return day >= ownTaxAccountFrom; }

QString fundCode(const FundCodes &fund, TDateTime day) {
    return (hasNewCodes(day) ? fund.since : fund.before).toString();
}

QString fundName(const QString &code) { return translated(code, &Fund::code, &Fund::name, code); }
QString fundOfName(const QString &name) { return translated(name, &Fund::name, &Fund::code, name); }
QString fundAccount(const QString &code) { return translated(code, &Fund::code, &Fund::account, {}); }

QString declarationPeriod(const QString &year, const QString &month, TDateTime day) {
    return hasNewCodes(day) ? month + year : year + month;
}
